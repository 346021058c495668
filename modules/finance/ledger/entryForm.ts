import type { PostedLine } from '~/modules/finance/services/postings'
import { coinDigits } from '~/packages/core/coins'

export type FormLine = {
  id: string
  account_id: string | null
  description: string
  debit: number | null
  credit: number | null
}
export type EntryForm = { date: string | null; reference: string; description: string; lines: FormLine[] }

export const newLine = (): FormLine => ({
  id: crypto.randomUUID(),
  account_id: null,
  description: '',
  debit: null,
  credit: null,
})

export const newEntryForm = (date: string): EntryForm => ({
  date,
  reference: '',
  description: '',
  lines: [newLine(), newLine()],
})

const isBlank = ({ account_id, description, debit, credit }: FormLine) =>
  !account_id && !description && !debit && !credit

/** A line follows the last one in which something stands. */
export const withNextLine = (lines: FormLine[]): FormLine[] => {
  const last = lines.at(-1)
  return last && isBlank(last) ? lines : [...lines, newLine()]
}

/** A typed amount empties the other side. */
export const changedLine = (line: FormLine, change: Partial<FormLine>): FormLine => ({
  ...line,
  ...change,
  ...(change.debit && { credit: null }),
  ...(change.credit && { debit: null }),
})

export function entrySums(lines: FormLine[], currency: string) {
  const coins = 10 ** coinDigits(currency)
  const sum = (side: 'debit' | 'credit') =>
    lines.reduce((total, line) => total + Math.round((line[side] ?? 0) * coins), 0)
  const [debit, credit] = [sum('debit'), sum('credit')]
  return { debit: debit / coins, credit: credit / coins, difference: Math.abs(debit - credit) / coins }
}

/** What is sent: the lines with an account and an amount, numbered without gaps. */
export const postedLines = ({ lines, description }: EntryForm): PostedLine[] =>
  lines
    .filter(({ account_id, debit, credit }) => account_id && ((debit ?? 0) > 0 || (credit ?? 0) > 0))
    .map((line, sort_order) => ({
      account_id: line.account_id ?? '',
      description: line.description.trim() || description.trim(),
      debit_amount: line.debit ?? 0,
      credit_amount: line.credit ?? 0,
      sort_order,
    }))

type Posted = {
  id: string
  reference: string | null
  description: string | null
  currency: string
  lines: {
    account_id: string
    description: string | null
    debit_amount: number
    credit_amount: number
    original_amount: number | null
    original_currency: string | null
  }[]
}

/** A posted entry that was taken back, to be written again in the `currency` of the books. One from before they had it is read as it was paid. */
export function correctionOf(entry: Posted, date: string, currency: string): EntryForm {
  const { id, reference, description, lines } = entry
  const amountOf = (line: Posted['lines'][number], side: 'debit_amount' | 'credit_amount') => {
    if (entry.currency === currency) return line[side] || null
    return line[side] && line.original_currency === currency ? line.original_amount : null
  }
  return {
    date,
    reference: `${reference || 'JE'}-CORRECTED`,
    description: [`Correction of ${reference || id.slice(0, 8)}`, description].filter(Boolean).join(' — '),
    lines: lines.map((line) => ({
      ...newLine(),
      account_id: line.account_id,
      description: line.description ?? '',
      debit: amountOf(line, 'debit_amount'),
      credit: amountOf(line, 'credit_amount'),
    })),
  }
}
