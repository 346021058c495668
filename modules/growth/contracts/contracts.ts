import { colon } from '~/packages/core/languages/colon'
import { BadgeCheck, CircleAlert, FileText, Send } from 'lucide-react'
import type { ProductLifecycle } from '~/packages/core/customers/contracts'
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'
import type { States } from '~/shared/records/states'

export type Contract = Database['public']['Tables']['hub_company_contracts']['Row']

export type PaymentStatus = 'not_invoiced' | 'invoiced' | 'paid' | 'overdue'

export const paymentStatuses: States<PaymentStatus> = {
  not_invoiced: { label: text('contracts:status.notInvoiced', 'Not invoiced'), icon: FileText, tone: 'neutral' },
  invoiced: { label: text('contracts:status.invoiced', 'Invoiced'), icon: Send, tone: 'blue' },
  paid: { label: text('contracts:status.paid', 'Paid'), icon: BadgeCheck, tone: 'green' },
  overdue: { label: text('contracts:status.overdue', 'Overdue'), icon: CircleAlert, tone: 'red' },
}

export const lifecycles: Record<ProductLifecycle, Text> = {
  recurring: text('contracts:lifecycle.recurring', 'recurring'),
  one_time: text('contracts:lifecycle.oneTime', 'one-off'),
  trial: text('contracts:lifecycle.trial', 'on trial'),
}

/** So many days before the end of a contract, or after it, another one begins that renews it. */
export const renewalWindow = { before: 90, after: 90 }

const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''

/** What a reader may fill in, in the order in which it is offered. */
export const readableFields = {
  contract_name: text('contracts:name', 'Name'),
  contract_start: text('contracts:start', 'Start'),
  contract_end: text('contracts:end', 'End'),
  term_months: text('contracts:term', 'Term'),
  auto_renew: text('contracts:autoRenew', 'Renews by itself'),
  annual_value: text('contracts:value', 'Annual value'),
  currency: text('contracts:currency', 'Currency'),
  payment_terms: text('contracts:paymentTerms', 'Payment terms'),
  invoicing_entity: text('contracts:invoicedBy', 'Invoiced by'),
  notes: text('contracts:summary', 'Summary'),
} satisfies Partial<Record<keyof Contract, Text>>
export type ReadableField = keyof typeof readableFields
export const readableNames = Object.keys(readableFields) as ReadableField[]

/** What was read, for a person to choose from. The currency goes along with the value. */
export const foundFields = (fields: Partial<Record<ReadableField, unknown>>): ReadableField[] => {
  const found = readableNames.filter((name) => isPresent(fields[name]))
  return found.includes('annual_value') ? found.filter((name) => name !== 'currency') : found
}

/** What of it a person has chosen. */
export const chosenFields = <Fields extends Partial<Record<ReadableField, unknown>>>(
  fields: Fields,
  chosen: ReadonlySet<ReadableField>,
): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) =>
        isPresent(value) &&
        chosen.has(name === 'currency' && isPresent(fields.annual_value) ? 'annual_value' : (name as ReadableField)),
    ),
  ) as Partial<Fields>

type Dated = { id: string; contract_start: string | null; contract_end: string | null }

const dayNumber = (day: string | null) => (day ? Date.parse(`${day.slice(0, 10)}T00:00:00Z`) / 86_400_000 : Number.NaN)

/** The contract that takes over from another one: the one that begins nearest to its end. */
export function findRenewalContract(contract: Dated, all: Dated[]): string | null {
  const [start, end] = [dayNumber(contract.contract_start), dayNumber(contract.contract_end)]
  if (Number.isNaN(end)) return null
  let nearest: { id: string; gap: number } | undefined
  for (const other of all) {
    const begins = dayNumber(other.contract_start)
    if (other.id === contract.id || Number.isNaN(begins) || begins < start) continue
    const gap = begins - end
    if (gap < -renewalWindow.before || gap > renewalWindow.after) continue
    if (!nearest || Math.abs(gap) < nearest.gap) nearest = { id: other.id, gap: Math.abs(gap) }
  }
  return nearest?.id ?? null
}

export type ValueChange = { amount: number; pct?: number }
type Valued = Pick<Contract, 'annual_value' | 'currency'>

/** By how much the value of a contract differs from the one before. Other currencies can't be compared. */
export function valueChange(contract: Valued, previous: Valued | undefined): ValueChange | undefined {
  if (!previous || contract.annual_value === null || previous.annual_value === null) return undefined
  if (contract.currency !== previous.currency) return undefined
  const amount = contract.annual_value - previous.annual_value
  return { amount, ...(previous.annual_value > 0 && { pct: (amount / previous.annual_value) * 100 }) }
}

type Product = { name: string; lifecycle: ProductLifecycle; detail?: string }
type Term = { label: string; value: string }

/** What a reader found of products and further terms, as it is kept below the summary. */
export function notesAppendix(t: Translate, products: Product[], terms: Term[]): string | undefined {
  const productLines = products.map(({ name, lifecycle, detail }) => {
    const { key, english } = lifecycles[lifecycle]
    return `• ${name} (${t(key, english)})${detail ? ` — ${detail}` : ''}`
  })
  const section = (heading: string, lines: string[]) => (lines.length > 0 ? [[`${heading}:`, ...lines].join('\n')] : [])
  const sections = [
    ...section(t('contractNotes:i18n.productsAndServices', 'Products & services'), productLines),
    ...section(
      t('contractNotes:i18n.additionalDetails', 'Additional details'),
      terms.map(({ label, value }) => `• ${label}${colon()}${value}`),
    ),
  ]
  return sections.join('\n\n') || undefined
}

const sectionHeadings = {
  products: /^products (&|and) services/i,
  terms: /^additional details/i,
}

/** `notesAppendix` may have written in any language: a heading below an empty line, and what stands below it. */
function sectionAt(lines: string[], index: number): 'products' | 'terms' | undefined {
  const [before = '', line = '', next = ''] = lines.slice(Math.max(0, index - 1), index + 2)
  if (sectionHeadings.products.test(line)) return 'products'
  if (sectionHeadings.terms.test(line)) return 'terms'
  if (before || !/[:：]$/.test(line) || !next.startsWith('• ')) return undefined
  return /\([^()]+\)($| — )/.test(next) ? 'products' : 'terms'
}

export type ContractNotes = { summary: string; products: string[]; terms: Term[] }

/** Reads the notes of a contract back: the summary, what was bought, and further terms. */
export function parseContractNotes(notes: string | null | undefined): ContractNotes {
  const summary: string[] = []
  const products: string[] = []
  const terms: Term[] = []
  let section: 'summary' | 'products' | 'terms' = 'summary'
  const lines = ['', ...(notes ?? '').split('\n').map((one) => one.trim())]
  for (const [index, line] of lines.entries()) {
    const begun = index > 0 && sectionAt(lines, index)
    if (begun) section = begun
    else {
      const stripped = line.replace(/^[•·‣◦▪*–-]\s*/, '')
      if (!stripped) continue
      if (section === 'summary') summary.push(line)
      else if (section === 'products') {
        if (stripped !== line) products.push(stripped)
      } else {
        const colon = stripped.indexOf(':')
        const isNamed = colon > 0
        terms.push({
          label: isNamed ? stripped.slice(0, colon).trim() : '',
          value: isNamed ? stripped.slice(colon + 1).trim() : stripped,
        })
      }
    }
  }
  return { summary: summary.join(' ').trim(), products, terms }
}

/** Adds what was read to notes that may be there already, and nothing twice. The summary stays above the sections. */
export function withReadNotes(notes: string, summary: string | undefined, appendix: string | undefined): string {
  const isNew = (part: string | undefined): part is string => Boolean(part) && !notes.includes(part!)
  return [isNew(summary) && summary, notes.trim(), isNew(appendix) && appendix].filter(Boolean).join('\n\n')
}
