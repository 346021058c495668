import { queryOptions, useQuery } from '@tanstack/react-query'
import { countryName } from '~/packages/core/countries'
import { arrow } from '~/packages/core/languages/arrow'
import { inSentence } from '~/packages/core/languages/inSentence'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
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

/** They come with the first history that is shown: no page brings them along. */
const otherNames = queryOptions({
  queryKey: ['column-names'],
  queryFn: async () => {
    const { columnNames, choiceNames } = await import('./columnNames')
    return { columnNames, choiceNames }
  },
  staleTime: Number.POSITIVE_INFINITY,
  networkMode: 'always',
})
const none: Record<string, Text> = {}

/** What people call a field of a record, and how its value reads: undefined for a long text or a link to another record. */
export function useFieldWords({ currency, wordOf, states }: FieldWords = {}) {
  const { t, i18n } = useTranslation()
  const locale = i18n.language
  const { fields } = useAllFeatures()
  const { columnNames = none, choiceNames = none } = useQuery(otherNames).data ?? {}

  const nameOf = (field: string): string => {
    const known = fields[field] ?? fieldNames[field]
    if (known) return t(known.key, known.english)
    const other = columnNames[field]
    return other ? inSentence(t(other.key, other.english)) : field.replace(/_(ids?|url)$/, '').replaceAll('_', ' ')
  }

  const valueOf = (field: string, value: Json | undefined): string | undefined => {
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
    // A year or a number on a paper is no amount.
    if (typeof value === 'number')
      return value.toLocaleString(locale, { useGrouping: /shares/.test(field), maximumFractionDigits: 6 })
    if (/^\d{4}-\d\d-\d\d$/.test(value)) return writeDay(value, locale)
    if (field.endsWith('_date')) return writeDay(value.slice(0, 10), locale)
    if (/^\d{4}-\d\d-\d\dT\d\d:/.test(value)) return writeMoment(value, locale)
    const isHidden = /_id$|_to$|^notes$|^description$|_html$/.test(field)
    if (isHidden) return undefined
    if (/^country(_code)?$/.test(field)) return countryName(value, locale)
    // A choice is stored as "new_business"; names may look like one.
    if (/name$|title$|^subject$|code$/.test(field) || !/^[a-z]+(_[a-z]+)*$/.test(value)) return value
    const choice = choiceNames[value] ?? describeStatus(value).label
    return choice ? t(choice.key, choice.english) : value.replaceAll('_', ' ')
  }
  return { nameOf, valueOf }
}

/** "stage: Proposal → Negotiation". Of a long text or a link to another record only the field is named. */
export function useChangeText(words: FieldWords) {
  const { t } = useTranslation()
  const { nameOf, valueOf } = useFieldWords(words)
  return ({ field, from, to }: FieldChange): string => {
    const name = nameOf(field)
    const next = valueOf(field, to)
    // Of a secret neither is told.
    if (next === undefined || (to === null && from === null)) return name
    if (from === undefined) return t('crm:timeline.to', '{{field}} to {{to}}', { field: name, to: next })
    return t('crm:timeline.fromTo', '{{field}}: {{from}} {{arrow}} {{to}}', {
      arrow: arrow(),
      field: name,
      from: valueOf(field, from),
      to: next,
    })
  }
}
