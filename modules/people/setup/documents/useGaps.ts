import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What a document can leave open for the record of a person and their company to fill. */
export function useGaps(): { name: string; label: string }[] {
  const { t } = useTranslation('hrSetup')
  return [
    { name: 'employee_name', label: t('gap.name', 'Name') },
    { name: 'employee_address', label: t('gap.address', 'Address') },
    { name: 'job_title', label: t('gap.job', 'Job title') },
    { name: 'department', label: t('gap.department', 'Department') },
    { name: 'manager_name', label: t('gap.manager', 'Manager') },
    { name: 'start_date', label: t('gap.start', 'Start') },
    { name: 'end_date', label: t('gap.end', 'End') },
    { name: 'notice_period', label: t('gap.notice', 'Notice period') },
    { name: 'salary', label: t('gap.pay', 'Pay') },
    { name: 'company_legal_name', label: t('gap.company', 'Name of the company') },
    { name: 'company_address', label: t('gap.companyAddress', 'Address of the company') },
    { name: 'company_registration_number', label: t('gap.companyNumber', 'Company number') },
    { name: 'governing_law', label: t('gap.law', 'Law that applies') },
  ]
}
