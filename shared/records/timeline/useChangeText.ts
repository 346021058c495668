import { arrow } from '~/packages/core/languages/arrow'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'
import type { States } from '~/shared/records/states'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { writeDay } from '~/shared/ui/days'
import { writeMoney } from '~/shared/ui/money'
import { describeStatus } from '~/shared/ui/statuses'
import { writeMoment } from '~/shared/ui/times'
import type { FieldChange } from './timelineLines'
import { fieldNames } from './timelineSentences'

/** How values of a kind of record read in its history. */
export type FieldWords = {
  /** Of the record, for its earlier amounts. */
  currency?: string | null
  /** "Negotiation" for a stored stage; undefined where the value reads as it stands. */
  wordOf?: (field: string, value: string) => string | undefined
  /** What its badge calls the values of `status`; without them they read as everywhere. */
  states?: Partial<States<string>>
}

const amounts = new Set(['value', 'total', 'price', 'credit_amount'])

/** "stage: Proposal → Negotiation". Of a long text or a link to another record only the field is named. */
export function useChangeText({ currency, wordOf, states }: FieldWords) {
  const { t, i18n } = useTranslation()
  const locale = i18n.language
  const { fields } = useAllFeatures()

  const valueText = (field: string, value: Json | undefined): string | undefined => {
    if (value === null || value === undefined || value === '') return t('common:none', 'none')
    if (typeof value === 'object') return undefined
    const known = wordOf?.(field, String(value))
    if (known) return known
    if (field === 'status') {
      const { label, words } = describeStatus(String(value))
      const name = states?.[String(value)]?.label ?? label
      return name ? t(name.key, name.english) : words
    }
    if (typeof value === 'boolean') return value ? t('common:yes', 'yes') : t('common:no', 'no')
    if (amounts.has(field))
      return currency ? writeMoney(Number(value), currency, locale) : Number(value).toLocaleString(locale)
    if (field === 'probability') return (Number(value) / 100).toLocaleString(locale, { style: 'percent' })
    if (field.endsWith('_date') && typeof value === 'string') return writeDay(value.slice(0, 10), locale)
    if (/^\d{4}-\d\d-\d\dT\d\d:/.test(String(value))) return writeMoment(String(value), locale)
    const isHidden = /_id$|_to$|^notes$|^description$|_html$/.test(field)
    if (isHidden) return undefined
    // A choice is stored as "new_business".
    return /^[a-z]+(_[a-z]+)+$/.test(String(value)) ? String(value).replaceAll('_', ' ') : String(value)
  }

  return ({ field, from, to }: FieldChange): string => {
    const known = fields[field] ?? fieldNames[field]
    const name = known ? t(known.key, known.english) : field.replaceAll('_', ' ')
    const next = valueText(field, to)
    // Of a secret neither is told.
    if (next === undefined || (to === null && from === null)) return name
    if (from === undefined) return t('crm:timeline.to', '{{field}} to {{to}}', { field: name, to: next })
    return t('crm:timeline.fromTo', '{{field}}: {{from}} {{arrow}} {{to}}', {
      arrow: arrow(),
      field: name,
      from: valueText(field, from),
      to: next,
    })
  }
}
