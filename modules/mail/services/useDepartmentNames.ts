import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Department } from '~/shared/mail/departmentMailboxes'

export function useDepartmentNames(): Record<Department, string> {
  const { t } = useTranslation('ui-settings')
  return {
    support: t('mailboxes.support', 'Support'),
    sales: t('mailboxes.sales', 'Sales'),
    marketing: t('mailboxes.marketing', 'Marketing'),
    finance: t('mailboxes.finance', 'Finance'),
    hr: t('mailboxes.hr', 'People'),
    operations: t('mailboxes.operations', 'Operations'),
  }
}
