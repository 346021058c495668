import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

/** The lines of one account. */
export const bankLineList = (accountId: string): RecordList => ({
  id: 'bank-lines',
  name: text('nav:bank', 'Bank'),
  href: `/finance/bank/${accountId}`,
  sort: '-transaction_date',
  beside: 'line',
  filters: [
    {
      id: 'is_reconciled',
      kind: 'choice',
      isSingle: true,
      label: text('bank:line.state', 'State'),
      choices: [
        { value: 'false', label: text('bank:line.open', 'To match'), tone: 'amber' },
        { value: 'true', label: text('bank:line.matched', 'Matched'), tone: 'green' },
      ],
    },
    { id: 'transaction_date', kind: 'days', label: text('bank:column.date', 'Date') },
    { id: 'category', kind: 'text', label: text('bank:line.category', 'Category') },
  ],
})

type Said = { merchant_name: string | null; description: string | null }

/** What the bank says of a line: for what, and with whom. */
export const lineText = ({ merchant_name, description }: Said): string =>
  [...new Set([description?.trim(), merchant_name?.trim()])].filter(Boolean).join(' · ') || '—'

type Filed = { category: string | null; ai_category: string | null }

export const categoryOf = ({ category, ai_category }: Filed): string | null => category ?? ai_category
