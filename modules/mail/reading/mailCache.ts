import type { QueryClient, QueryKey } from '@tanstack/react-query'
import { changedCounts, changedRow, isInView, isKept, type MailChanges, type MailCounts, type MailRow } from './mail'
import { mailCountsQuery, readFirstPage, type MailList } from './mailData'

type Snapshot = { queryKey: QueryKey; data: MailList }

/** Puts these rows back to where they stood. Whatever else has changed since stays as it is. */
function withFormerRows(now: MailList, former: MailList, ids: ReadonlySet<string>): MailList {
  const pages = now.pages.map((page, place) => {
    const back = former.pages[place]?.rows.filter(({ id }) => ids.has(id)) ?? []
    const others = page.rows.filter(({ id }) => !ids.has(id))
    const rows = [...others, ...back].toSorted((a, b) => b.received_at.localeCompare(a.received_at))
    return { ...page, rows }
  })
  return { ...now, pages }
}

const listsOf = (queryClient: QueryClient, mailboxId: string) =>
  queryClient.getQueryCache().findAll({ queryKey: ['mail-list', mailboxId] })

const viewOf = (queryKey: QueryKey) => ({ view: String(queryKey[2]), query: String(queryKey[3]) })

/** Shows a change in all lists and numbers at once. Answers how to take it back. */
export function patchCachedMessages(
  queryClient: QueryClient,
  mailboxId: string,
  ids: string[],
  changes: MailChanges,
): () => void {
  const wanted = new Set(ids)
  const known = new Map<string, MailRow>()
  const before: Snapshot[] = []
  // An answer from before the change would undo it on screen.
  void queryClient.cancelQueries({ queryKey: ['mail-list', mailboxId] })
  for (const { queryKey, state } of listsOf(queryClient, mailboxId)) {
    const data = state.data as MailList | undefined
    if (!data) continue
    before.push({ queryKey, data })
    const { view, query } = viewOf(queryKey)
    const pages = data.pages.map((page) => ({
      ...page,
      rows: page.rows.flatMap((row) => {
        if (!wanted.has(row.id)) return [row]
        known.set(row.id, row)
        const next = changedRow(row, changes)
        // What a search has found stays, unless it is thrown away.
        const isShown = query ? next.folder === row.folder || isKept(next) : isInView(next, view)
        return isShown ? [next] : []
      }),
    }))
    queryClient.setQueryData(queryKey, { ...data, pages })
  }
  const { queryKey } = mailCountsQuery(mailboxId)
  const counts = queryClient.getQueryData<MailCounts>(queryKey)
  if (counts) {
    const changed = [...known.values()].map((row) => ({ before: row, after: changedRow(row, changes) }))
    queryClient.setQueryData(queryKey, changedCounts(counts, changed))
  }
  return () => {
    for (const { queryKey: key, data } of before) {
      queryClient.setQueryData<MailList>(key, (now) => now && withFormerRows(now, data, wanted))
    }
    if (counts) queryClient.setQueryData(queryKey, counts)
  }
}

const shortList = 3

/** Reads lists anew after others have changed them. Of a long one only its beginning, where new mail stands. */
export async function refreshLists(queryClient: QueryClient, mailboxId: string, isOnlyDrafts = false): Promise<void> {
  const lists = listsOf(queryClient, mailboxId).filter(
    ({ queryKey }) => !isOnlyDrafts || ['drafts', 'trash'].includes(viewOf(queryKey).view),
  )
  await Promise.all([
    queryClient.invalidateQueries({ queryKey: ['mail-counts', mailboxId] }),
    !isOnlyDrafts && queryClient.invalidateQueries({ queryKey: ['mail-conversation'] }),
    ...lists.map(async (list) => {
      const { queryKey } = list
      const data = list.state.data as MailList | undefined
      const { view, query } = viewOf(queryKey)
      if (!list.isActive() || !data || data.pages.length <= shortList) {
        return queryClient.invalidateQueries({ queryKey, exact: true })
      }
      if (query) return undefined
      const first = await readFirstPage(mailboxId, view)
      const ids = new Set(first.rows.map(({ id }) => id))
      const [former, ...others] = (queryClient.getQueryData<MailList>(queryKey) ?? data).pages
      // What the former page had beyond the new one's end is still there.
      const end = first.rows.at(-1)?.received_at ?? ''
      const kept = former?.rows.filter((row) => !ids.has(row.id) && row.received_at < end) ?? []
      const rest = others.map((page) => ({ ...page, rows: page.rows.filter(({ id }) => !ids.has(id)) }))
      queryClient.setQueryData(queryKey, { ...data, pages: [{ ...first, rows: [...first.rows, ...kept] }, ...rest] })
      return undefined
    }),
  ])
}
