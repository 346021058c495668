import { keepPreviousData, queryOptions, type QueryClient } from '@tanstack/react-query'
import { canonicalDealStage, type StageMappings } from '~/shared/customers/dealStages'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { criteriaOf } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { cutPage } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { dealList } from './deals'
import { dealStageStats, type StageRow } from './dealStats'

export const listed =
  'id, name, stage, value, currency, probability, expected_close_date, owner_id, company:hub_companies(id, name, logo_url)'

/** Which deals are asked for. */
export type DealFilter = Pick<ListState, 'search' | 'filters'>

/** The texts by which the deals of a workspace name each stage. */
export function distinctDealStagesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['distinct-deal-stages', workspaceId],
    queryFn: async ({ signal }): Promise<string[]> => {
      const { data } = await backendClient
        .rpc('get_hub_deal_stage_stats', { p_workspace_id: workspaceId }, { get: true })
        .select('stage')
        .abortSignal(signal)
        .throwOnError()
      return [...new Set(data.map(({ stage }) => stage))]
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
    gcTime: 600_000,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
  })
}

/** Stages by what each stored text means, in the order in which they were found. */
export function groupStages(stored: string[], mappings: StageMappings): Map<string, string[]> {
  const groups = new Map<string, string[]>()
  for (const text of stored) {
    const stage = canonicalDealStage(text, mappings)
    groups.set(stage, [...(groups.get(stage) ?? []), text])
  }
  return groups
}

/** By each stage the texts that mean it. */
export const readStages = async ({ queryClient, workspaceId, mappings }: DealReader) =>
  groupStages(await queryClient.fetchQuery(distinctDealStagesQuery(workspaceId)), mappings)

/** How the database is asked for deals: a stage by all texts that mean it. */
export async function argumentsOf(
  { search, filters }: DealFilter,
  reader: DealReader,
  more: Record<string, string[]> = {},
) {
  const criteria = { ...criteriaOf(dealList.filters, filters), ...more }
  if (criteria.stage) {
    const stored = await readStages(reader)
    criteria.stage = criteria.stage.flatMap((stage) => stored.get(stage) ?? [stage])
  }
  return { p_workspace_id: reader.workspaceId, p_search: search, p_criteria: JSON.stringify(criteria) }
}

export type DealReader = { queryClient: QueryClient; workspaceId: string; mappings: StageMappings }

async function dealsInOrder({ sort, ...filter }: DealFilter & Pick<ListState, 'sort'>, reader: DealReader) {
  const wanted = await argumentsOf(filter, reader)
  return () =>
    backendClient
      .rpc('filter_deals', wanted, { get: true, count: 'exact' })
      .select(listed)
      .order(...orderBy(sort))
      .order('id')
}

async function readPage({ page, ...list }: ListState, reader: DealReader, signal: AbortSignal) {
  const deals = await dealsInOrder(list, reader)
  return cutPage(rememberShown(['deals-paginated'], deals()), page, signal)
}

/** The whole list, whatever page is shown. */
export const readAllDeals = async (reader: DealReader, list: ListState): Promise<ListedDeal[]> =>
  fetchAllRows(await dealsInOrder(list, reader))

export type ListedDeal = Awaited<ReturnType<typeof readPage>>['data'][number]

export function dealsPageQuery(reader: DealReader, { search, filters, sort, page, view }: ListState) {
  return queryOptions({
    queryKey: ['deals-paginated', reader.workspaceId, { search, filters, sort, page }],
    queryFn: ({ signal }): Promise<ListPage<ListedDeal>> =>
      readPage({ search, filters, sort, page, view }, reader, signal),
    enabled: reader.workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

/** What the deals of each stage come to. `more` are conditions beside those of the list, such as the time of a figure. */
export function dealStatsQuery(reader: DealReader, { search, filters }: DealFilter, more?: Record<string, string[]>) {
  const { workspaceId, mappings } = reader
  return queryOptions({
    queryKey: ['pipeline-full-stats', workspaceId, { search, filters }, more],
    queryFn: async ({ signal }): Promise<StageRow[]> => {
      const wanted = await argumentsOf({ search, filters }, reader, more)
      const { data } = await backendClient
        .rpc('get_hub_deal_stage_stats', wanted, { get: true })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    select: (rows) => dealStageStats(rows, mappings),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

export type DealChanges = Database['public']['Tables']['hub_deals']['Update']

/** What hangs on deals that are about to be deleted: notes, calls and mails go with them, invoices stay. */
export function dealTiesQuery(ids: string[]) {
  return queryOptions({
    queryKey: ['deal-ties', ids],
    queryFn: async ({ signal }) => {
      const exact = { count: 'exact', head: true } as const
      const [activities, tasks, invoices] = await Promise.all([
        backendClient.from('hub_crm_activities').select('id', exact).in('deal_id', ids).abortSignal(signal),
        backendClient.from('hub_crm_tasks').select('id', exact).in('deal_id', ids).abortSignal(signal),
        backendClient.from('invoices').select('id', exact).in('deal_id', ids).abortSignal(signal),
      ])
      return { activities: activities.count, tasks: tasks.count, invoices: invoices.count }
    },
    gcTime: 0,
  })
}
