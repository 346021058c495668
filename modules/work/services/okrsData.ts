import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { risksIn, type OkrRiskItem } from './okrs'

/** Everything that shows goals. */
export const okrLists = ['objectives', 'key-results', 'okr-project-links', 'project-kr-links', 'okr-risks']

/** The quarters, the latest first. This one and the next are always there. */
export function okrCyclesQuery(workspaceId: string) {
  return backendQuery(
    ['okr-cycles', workspaceId],
    () => backendClient.rpc('get_okr_cycles', { p_workspace_id: workspaceId }),
    { staleTime: 3600_000 },
  )
}

const objectives = (signal: AbortSignal) =>
  backendClient
    .from('hub_objectives')
    .select(
      'id, title, health, status, key_results:hub_key_results(id, title, health, created_at, links:hub_okr_project_links(project_id))',
    )
    .order('created_at')
    .order('created_at', { referencedTable: 'key_results' })
    .abortSignal(signal)

/** Counts what belongs to a goal. */
function counted<Row extends { key_results: { links: { project_id: string }[] }[] }>(objective: Row) {
  const projects = objective.key_results.flatMap(({ links }) => links.map(({ project_id }) => project_id))
  return { ...objective, kr_count: objective.key_results.length, linked_projects_count: new Set(projects).size }
}

/** The goals of a quarter, with how one knows that they are reached. */
export function objectivesQuery(workspaceId: string, cycleId: string) {
  return queryOptions({
    queryKey: ['objectives', workspaceId, cycleId],
    queryFn: async ({ signal }) => {
      const { data } = await objectives(signal).match({ workspace_id: workspaceId, cycle_id: cycleId }).throwOnError()
      return data.map(counted)
    },
    enabled: workspaceId !== '' && cycleId !== '',
  })
}

export type Objective = AnswerOf<typeof objectivesQuery>[number]

export const objectiveQuery = (id: string) =>
  queryOptions({
    queryKey: ['objectives', id],
    queryFn: async ({ signal }): Promise<Objective | null> => {
      const { data } = await objectives(signal).eq('id', id).throwOnError()
      return data[0] ? counted(data[0]) : null
    },
  })

export const keyResultQuery = (id: string) =>
  queryOptions({
    queryKey: ['key-results', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_key_results')
        .select('id, title, health, workspace_id, objective:hub_objectives(id, title)')
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })

/** Key results of this workspace's projects that are not on track. */
export function okrRisksQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['okr-risks', workspaceId],
    queryFn: async ({ signal }): Promise<OkrRiskItem[]> => {
      const { data } = await backendClient
        .from('hub_okr_project_links')
        .select(
          'project_id, key_result:hub_key_results(id, title, health, objective:hub_objectives(id, title, status))',
        )
        .eq('workspace_id', workspaceId)
        .neq('key_result.health', 'on_track')
        .abortSignal(signal)
        .throwOnError()
      return risksIn(data)
    },
    enabled: workspaceId !== '',
  })
}
