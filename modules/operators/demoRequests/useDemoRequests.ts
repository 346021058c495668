import { keepPreviousData, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { showChanges } from '~/shared/records/cachedRows'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'

const listKey = 'demo-leads'

const readPage = (state: Pick<ListState, 'sort' | 'page'>, signal: AbortSignal) =>
  readListPage(
    backendClient.from('chat_leads').select('id, name, email, message, source, status, created_at', { count: 'exact' }),
    state,
    signal,
  )

export type Lead = Awaited<ReturnType<typeof readPage>>['data'][number]

/** One page of what people asked for on the website, and the way to say how far each request is. */
export function useDemoRequests({ sort, page }: Pick<ListState, 'sort' | 'page'>) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: [listKey, sort, page],
    queryFn: ({ signal }) => readPage({ sort, page }, signal),
    placeholderData: keepPreviousData,
  })
  const { mutate: changeState } = useMutation({
    mutationFn: async (change: { id: string; status: string }) => {
      const putBack = await showChanges(queryClient, [listKey], [change])
      try {
        const { id, status } = change
        const changed = backendClient.from('chat_leads').update({ status }).eq('id', id).select('id')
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
