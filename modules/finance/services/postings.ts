import type { Translate } from '~/packages/core/translations'
import { errorMessageOf, normalizeBackendError } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { writeDay } from '~/shared/ui/days'

/** Everything that shows what is posted. */
export const ledgerQueries = [
  'ledger-postings',
  'journal-entries',
  'journal-entry-detail',
  'trial-balance',
  'chart-of-accounts',
  'sales-tax',
]

/** The kind of record that an entry tells of, by its source. */
export const kindOfSource = (type: string | null) => type?.replace(/_disposal$/, '')

export const entryAddress = (id: string): string => `/finance/ledger/${id}`

export type PostedLine = {
  account_id: string
  description: string
  debit_amount: number
  credit_amount: number
  sort_order: number
}

export type NewEntry = {
  /** Made by the page: repeated, it is the same entry. */
  id: string
  workspaceId: string
  entityId: string | null
  date: string
  reference: string
  description: string
  lines: PostedLine[]
}

export async function postJournalEntry(entry: NewEntry): Promise<string> {
  const { id, workspaceId, entityId, date, reference, description, lines } = entry
  const wish = {
    p_id: id,
    p_workspace_id: workspaceId,
    p_entry_date: date,
    p_reference: reference,
    p_description: description,
    p_lines: lines as Json,
    ...(entityId && { p_entity_id: entityId }),
  }
  return (await backendClient.rpc('post_journal_entry', wish).throwOnError()).data
}

export async function reverseJournalEntry(entryId: string, reversalDate: string): Promise<string> {
  const wish = { p_entry_id: entryId, p_reversal_date: reversalDate }
  return (await backendClient.rpc('reverse_journal_entry', wish).throwOnError()).data
}

/** Where somebody says what a currency was worth on a day in that of the books. */
export const rateAddress = (rate: string, day: string, into: string): string =>
  `/finance/settings?${new URLSearchParams({ rate, day, in: into })}`

/** Where the exchange rate is added that the books miss, if that is why they refused something. */
export function missingRateAddress(error: unknown): string | undefined {
  const [reason, rate = '', day = '', into = ''] = (normalizeBackendError(error).hint ?? '').split(' ')
  return reason === 'no_rate' ? rateAddress(rate, day, into) : undefined
}

/** Why the books refused something, in the words of the person. */
export function postingProblem(error: unknown, t: Translate, language: string, otherwise: string): string {
  const { hint } = normalizeBackendError(error)
  // So fails a request without an answer.
  if (error instanceof TypeError)
    return t('finance:refused.unreached', 'The server could not be reached. What you typed is still here.')
  const [reason, ...facts] = (hint ?? '').split(' ')
  if (reason === 'no_rate') {
    const [currency = '', day = ''] = facts
    return t('finance:refused.noRate', 'There is no exchange rate for {{currency}} on {{day}}', {
      currency,
      day: writeDay(day, language),
    })
  }
  if (reason === 'uneven') {
    const difference = Number(facts[0]).toLocaleString(language, { minimumFractionDigits: 2 })
    return t('finance:refused.uneven', 'Debit and credit are {{difference}} apart', { difference })
  }
  if (reason === 'opened') return t('finance:refused.opened', 'Somebody has posted opening balances in the meantime')
  return errorMessageOf(error, otherwise)
}
