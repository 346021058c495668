import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Whoever has just used a template finds that here. */
const fresh = { staleTime: 5_000 }

export const insightsQuery = (workspaceId: string, days: number) =>
  backendQuery(
    ['brand-insights', workspaceId, days],
    () => backendClient.rpc('brand_insights', { p_workspace_id: workspaceId, p_days: days }, { get: true }),
    fresh,
  )

/** Which page of a table, in which order. `page` counts from 0. */
export type TableWish = { sortBy: string; sortDir: 'asc' | 'desc'; page: number; pageSize: number; search: string }

const pageOf = (workspaceId: string, days: number, { sortDir, page, pageSize, search }: TableWish) => ({
  p_workspace_id: workspaceId,
  p_days: days,
  p_ascending: sortDir === 'asc',
  p_page: page,
  p_page_size: pageSize,
  p_search: search,
})

const keyOf = (table: string, workspaceId: string, days: number, wish: TableWish) => [
  'brand-insights',
  workspaceId,
  days,
  table,
  JSON.stringify(wish),
]

export const templateUseQuery = (workspaceId: string, days: number, wish: TableWish) =>
  backendQuery(
    keyOf('templates', workspaceId, days, wish),
    () =>
      backendClient.rpc(
        'brand_insight_templates',
        { ...pageOf(workspaceId, days, wish), p_sort: wish.sortBy },
        { get: true },
      ),
    fresh,
  )

/** Of everybody, or of those who used one template or file. */
export const peopleUseQuery = (workspaceId: string, days: number, wish: TableWish, thing?: string) =>
  backendQuery(
    [...keyOf('people', workspaceId, days, wish), thing ?? null],
    () =>
      backendClient.rpc(
        'brand_insight_people',
        { ...pageOf(workspaceId, days, wish), p_sort: wish.sortBy, ...(thing && { p_thing: thing }) },
        { get: true },
      ),
    fresh,
  )

export const fileUseQuery = (workspaceId: string, days: number, wish: TableWish) =>
  backendQuery(
    keyOf('files', workspaceId, days, wish),
    () => backendClient.rpc('brand_insight_files', pageOf(workspaceId, days, wish), { get: true }),
    fresh,
  )

export const newTemplatesQuery = (workspaceId: string, days: number) =>
  backendQuery(
    ['brand-insights', workspaceId, days, 'new-templates'],
    () =>
      backendClient.rpc('brand_insight_new_templates', { p_workspace_id: workspaceId, p_days: days }, { get: true }),
    fresh,
  )

/** What was done with one thing since a day, the latest first. */
export const latestActsQuery = (workspaceId: string, firstDay: string, thing: string) =>
  backendQuery(
    ['brand-insights', workspaceId, 'acts', firstDay, thing],
    () => {
      // Today ends later in some places than in others.
      const time = { p_start_date: firstDay, p_end_date: 'infinity' }
      const wanted = { p_workspace_id: workspaceId, ...time, p_module: 'studio' }
      return backendClient
        .rpc('get_workspace_analytics_events_detailed', wanted, { get: true })
        .eq('entity_id', thing)
        .limit(8)
    },
    fresh,
  )

export const costsQuery = (workspaceId: string) =>
  backendQuery(['roi-configurations', workspaceId], () =>
    backendClient.from('roi_configurations').select('kind, currency, config').eq('workspace_id', workspaceId),
  )

export type ProjectCosts = { avg_project_cost_avoided?: number; monthly_platform_cost?: number }
export type AssetCosts = {
  avg_asset_recreation_cost?: number
  monthly_storage_cost?: number
  monthly_platform_cost?: number
}
export type Costs = { currency: string; projects: ProjectCosts; assets: AssetCosts }

/** What projects cost was saved, and what files cost was not. */
export class HalfSaved extends Error {}

/** Saves what projects cost, then what files cost. Where the first fails, the second is not sent. */
export async function saveRoiConfiguration(workspaceId: string, { currency, projects, assets }: Costs): Promise<void> {
  const save = (kind: string, config: ProjectCosts | AssetCosts) =>
    backendClient
      .from('roi_configurations')
      .upsert({ workspace_id: workspaceId, kind, currency, config }, { onConflict: 'workspace_id,kind' })
      .throwOnError()
  await save('projects', projects)
  try {
    await save('assets', assets)
  } catch (cause) {
    throw new HalfSaved('Only half of the costs was saved', { cause })
  }
}
