import { isOpenDealStage, type StageMappings } from '~/shared/customers/dealStages'
import { backendClient } from '~/packages/db/backendClient'
import type { DealSort } from './dealSorts'
import { shownRows, type CardData } from './snippets'

export type HomeDeal = { id: string; name: string; stage: string; value: number | null; currency: string | null }

type Options = { workspaceId: string; sort: DealSort; mappings: StageMappings; today: string; signal: AbortSignal }

const orders: Record<Exclude<DealSort, 'biggest'>, [column: string, ascending: boolean]> = {
  recent: ['updated_at', false],
  closing: ['expected_close_date', true],
  overdue: ['expected_close_date', true],
  hottest: ['probability', false],
}

const shown = 'id, name, stage, value, currency'

/** More stages than any workspace has; a longer list would not fit into an address. */
const mostStages = 200

/** Open deals: all of them counted, the first ones in the chosen order. */
export async function fetchHomeDeals(options: Options): Promise<CardData<HomeDeal>> {
  const { workspaceId, sort, mappings, today, signal } = options
  const { data: stats } = await backendClient
    .rpc('get_hub_deal_stage_stats', { p_workspace_id: workspaceId })
    .abortSignal(signal)
    .throwOnError()
  const open = stats.filter(({ stage }) => isOpenDealStage(stage, mappings))
  const count = open.reduce((sum, { deal_count }) => sum + (Number(deal_count) || 0), 0)
  const stages = [...new Set(open.map(({ stage }) => stage))].slice(0, mostStages)
  if (stages.length === 0) return { count: 0, rows: [] }

  if (sort === 'biggest') {
    // Of several currencies, as the books compare them.
    const wanted = { p_workspace_id: workspaceId, p_stages: stages }
    const biggest = backendClient.rpc('biggest_deals', wanted).select(shown).limit(shownRows)
    return { count, rows: (await biggest.abortSignal(signal).throwOnError()).data }
  }
  const [column, ascending] = orders[sort]
  const deals = backendClient
    .from('hub_deals')
    .select(shown)
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .in('stage', stages)
  const { data: rows } = await (sort === 'overdue' ? deals.lt('expected_close_date', today) : deals)
    .order(column, { ascending, nullsFirst: false })
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  return { count, rows }
}
