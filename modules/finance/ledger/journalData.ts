/*
 * Reads journal entries from the database, as a filtered page for the list and as one whole entry
 * with its lines, and moves a line to another account. The row types are inferred from the select
 * strings, so changing a select changes what the columns and the detail view may read. Database
 * errors are thrown in the detail reads and in the recoding.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { listPageQuery } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { journalList } from './journal'

export const journalPageQuery = (workspaceId: string, state: ListState, entityId: string | null) =>
  listPageQuery('journal-entries', workspaceId, { ...state, entityId }, () => {
    // Reassigned below, as optional conditions are added only when they are set.
    let found = backendClient
      .from('journal_entries')
      .select('id, entry_date, reference, description, entry_type, is_reversed, total_debit, currency, created_by')
      .eq('workspace_id', workspaceId)
    // A null entityId adds no condition, so entries of all companies in the workspace are found.
    if (entityId) found = found.eq('entity_id', entityId)
    const words = buildSearchFilter(state.search, { columns: ['reference', 'description'] })
    if (words) found = found.or(words)
    // Entries that tie on the chosen sort, such as several on one date, follow with the newest
    // created first.
    return narrow(found, conditionsOf(journalList.filters, state.filters))
      .order(...orderBy(state.sort))
      .order('created_at', { ascending: false })
  })

export type ListedEntry = AnswerOf<typeof journalPageQuery>['data'][number]

/**
 * Resolves to null when no entry has this id in this workspace, since maybeSingle does not treat
 * zero rows as an error. The order applies to the embedded lines, not to the entry.
 */
async function readEntry(workspaceId: string, id: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('journal_entries')
    .select(
      `id, entity_id, entry_date, reference, description, entry_type, is_reversed, total_debit, total_credit, currency, created_by,
      source_type, source_id, entity:equity_entities(entity_name, legal_name),
      lines:journal_entry_lines(id, account_id, debit_amount, credit_amount, description, sort_order, original_amount, original_currency,
        account:chart_of_accounts(code, name, account_type))`,
    )
    .eq('workspace_id', workspaceId)
    .eq('id', id)
    .order('sort_order', { referencedTable: 'lines' })
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  return data
}

/**
 * The null of an entry that was not found is taken out, so callers deal with it before they use
 * this type.
 */
export type WholeEntry = NonNullable<Awaited<ReturnType<typeof readEntry>>>
export type EntryLine = WholeEntry['lines'][number]

/**
 * Waits while the workspace id is still empty.
 */
export const entryQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['journal-entry-detail', workspaceId, id],
    queryFn: ({ signal }) => readEntry(workspaceId, id, signal),
    enabled: workspaceId !== '',
  })

/** The entry that took another one back. */
export const reversalQuery = (entryId: string) =>
  queryOptions({
    queryKey: ['journal-entry-detail', 'reversal', entryId],
    queryFn: async ({ signal }) => {
      // No match gives null, which means the entry has not been reversed. More than one match
      // would be an error.
      const found = backendClient.from('journal_entries').select('id, reference, entry_date').eq('reversal_of', entryId)
      return (await found.abortSignal(signal).maybeSingle().throwOnError()).data
    },
  })

/**
 * The database refuses this for a viewer and for a line of a reversed entry, and the refusal
 * rejects the promise. Cached queries are not refreshed here.
 */
export async function recodeLine(p_line_id: string, p_account_id: string): Promise<void> {
  await backendClient.rpc('recode_journal_line', { p_line_id, p_account_id }).throwOnError()
}
