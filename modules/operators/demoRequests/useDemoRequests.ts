import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { showChanges } from '~/shared/records/cachedRows'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'
import type { RequestKind } from './demoRequests'

const listKey = 'demo-leads'

type Wanted = Pick<ListState, 'sort' | 'page'>
const counted = { count: 'exact' } as const

const readLeads = (wanted: Wanted, signal: AbortSignal) =>
  readListPage(
    backendClient.from('chat_leads').select('id, name, email, message, source, status, created_at', counted),
    wanted,
    signal,
  )

export type Lead = Awaited<ReturnType<typeof readLeads>>['data'][number]

/** Each kind of request as a row of the same list. */
const readers: Record<RequestKind, (wanted: Wanted, signal: AbortSignal) => Promise<ListPage<Lead>>> = {
  chat_leads: readLeads,
  feature_requests: ({ sort, page }, signal) =>
    readListPage(
      backendClient
        .from('feature_requests')
        .select('id, name:title, email, message:description, source:area, status, created_at', counted),
      { sort: sort.replace('name', 'title'), page },
      signal,
    ),
  roi_signups: (wanted, signal) =>
    readListPage(
      backendClient.from('roi_signups').select('id, name, email, message:company, source, status, created_at', counted),
      wanted,
      signal,
    ),
}

/** One page of what people asked for on the website, and the way to say how far each request is. */
export function useDemoRequests(kind: RequestKind, { sort, page }: Wanted) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: [listKey, kind, sort, page],
    queryFn: ({ signal }) => readers[kind]({ sort, page }, signal),
    // The rows of another kind would stand below the wrong tab.
    placeholderData: (before, former) => (former?.queryKey[1] === kind ? before : undefined),
  })
  const { mutate: changeState } = useMutation({
    mutationFn: async (change: { id: string; status: string }) => {
      const putBack = await showChanges(queryClient, [listKey], [change])
      try {
        const { id, status } = change
        const changed = backendClient.from(kind).update({ status }).eq('id', id).select('id')
        requireChanged((await changed.throwOnError()).data)
      } catch (error) {
        putBack()
        throw error
      }
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: [listKey] }),
    meta: { failureTitle: t('demoLeadsDashboard.notChanged', 'The status could not be changed') },
  })
  return { query, changeState }
}
