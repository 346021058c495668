import { infiniteQueryOptions, keepPreviousData } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { HistoryQuery } from './history'

const pageSize = 100

/** What happened with the brand, the newest first, as far as the person may know of it. */
export const historyQuery = (workspaceId: string, key: string, wanted: () => HistoryQuery) =>
  infiniteQueryOptions({
    queryKey: ['brand-history', workspaceId, key],
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
    initialPageParam: 0,
    queryFn: async ({ pageParam: offset, signal }) => {
      const { from, to, entityTypes, actorId, search } = wanted()
      let rows = backendClient.from('brand_history').select().eq('workspace_id', workspaceId)
      if (from) rows = rows.gte('created_at', from)
      if (to) rows = rows.lt('created_at', to)
      if (entityTypes) rows = rows.in('entity_type', entityTypes)
      if (actorId) rows = rows.eq('actor_id', actorId)
      if (search) rows = rows.ilike('name', `%${search.replace(/[\\%_]/g, '\\$&')}%`)
      const page = rows
        .order('created_at', { ascending: false })
        .order('id')
        .range(offset, offset + pageSize - 1)
      return (await page.abortSignal(signal).throwOnError()).data
    },
    select: ({ pages }) => pages.flat(),
    getNextPageParam: (last, pages) => (last.length === pageSize ? pages.length * pageSize : undefined),
  })

/** The people of the groups that the person administers. */
export const ledPeopleQuery = (workspaceId: string) =>
  backendQuery(['brand-history', workspaceId, 'led people'], () =>
    backendClient.rpc('my_led_people').eq('workspace_id', workspaceId),
  )
