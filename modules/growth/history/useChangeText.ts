import { useTranslation } from 'react-i18next'
import { useStageName } from '~/modules/growth/services/useStageName'
import type { Json } from '~/packages/db/database.types'
import { writeDay } from '~/shared/ui/days'
import { writeMoney } from '~/shared/ui/money'
import type { FieldChange } from './timelineLines'
import { fieldNames } from './timelineSentences'

/** "stage: Proposal → Negotiation". Of a long text or a link to another record only the field is named. */
export function useChangeText(currency: string | null | undefined) {
  const { t, i18n } = useTranslation()
  const stageName = useStageName()
  const locale = i18n.language

  const valueText = (field: string, value: Json | undefined): string | undefined => {
    if (value === null || value === undefined || value === '') return t('common:none', 'none')
    if (typeof value === 'object') return undefined
    if (field === 'stage') return stageName(String(value))
    if (field === 'value')
      return currency ? writeMoney(Number(value), currency, locale) : Number(value).toLocaleString(locale)
    if (field === 'probability') return (Number(value) / 100).toLocaleString(locale, { style: 'percent' })
    if (field.endsWith('_date') && typeof value === 'string') return writeDay(value.slice(0, 10), locale)
    if (field.endsWith('_id') || field === 'notes' || field === 'description') return undefined
    // A choice is stored as "new_business".
    return field === 'deal_type' ? String(value).replaceAll('_', ' ') : String(value)
  }

  return ({ field, from, to }: FieldChange): string => {
    const known = fieldNames[field]
    const name = known ? t(known.key, known.english) : field.replaceAll('_', ' ')
    const next = valueText(field, to)
    if (next === undefined) return name
    if (from === undefined) return t('crm:timeline.to', '{{field}} to {{to}}', { field: name, to: next })
    return t('crm:timeline.fromTo', '{{field}}: {{from}} → {{to}}', {
      field: name,
      from: valueText(field, from),
      to: next,
    })
  }
}
