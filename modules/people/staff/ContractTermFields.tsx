import type { ContractTemplate } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { noticeDaysOf, type ContractTerms } from './contracts'

type Terms = Omit<ContractTerms, 'startDate'>

type Props = Pick<ReturnType<typeof useForm<Terms>>, 'field'> & { template: ContractTemplate | undefined }

/** What a contract says beside its text: until when, how it ends, and whose law applies. */
export function ContractTermFields({ field, template }: Props) {
  const { t } = useTranslation('staff')
  return (
    <>
      <DatePicker
        {...field('endDate')}
        label={t('contract.end', 'Ends')}
        placeholder={t('contract.noEnd', 'No end date')}
      />
      <NumberField
        {...field('noticePeriodDays')}
        min={0}
        max={730}
        decimals={0}
        unit={t('contract.days', 'days')}
        placeholder={noticeDaysOf(template)?.toString()}
        label={t('contract.notice', 'Notice period')}
      />
      <TextField
        {...field('governingLaw')}
        label={t('contract.law', 'Law that applies')}
        placeholder={t('contract.companyLaw', 'That of the company')}
      />
    </>
  )
}
