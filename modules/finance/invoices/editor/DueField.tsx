import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { shortDay } from '~/shared/ui/days'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'
import type { DocumentForm } from './documentForm'
import { dueDay, dueTerms, type DueTerm } from '~/modules/finance/services/dueTerms'

type Props = { form: DocumentForm; problem?: string; onChange: (part: Partial<DocumentForm>) => void }

/** When the invoice is to be paid: by one of the usual terms, or on a day. */
export function DueField({ form, problem, onChange }: Props) {
  const { t, i18n } = useTranslation('sales')
  const today = useToday()
  const { issued, until, term } = form
  const label = t('due', 'Due')
  if (term === 'date') {
    return <DatePicker label={label} value={until} onChange={(day) => onChange({ until: day })} problem={problem} />
  }
  return (
    <Select
      label={label}
      options={Object.entries(dueTerms).map(([value, words]) => {
        const day = issued && dueDay(value as DueTerm, issued)
        const name = t(words.key, words.english)
        return {
          value: value as DueTerm,
          label: value === term && day ? [name, shortDay(day, i18n.language, today)].join(comma()) : name,
          note: day && value !== term ? shortDay(day, i18n.language, today) : undefined,
        }
      })}
      value={term}
      onChange={(next) => onChange({ term: next, until: (issued && dueDay(next, issued)) ?? until })}
    />
  )
}
