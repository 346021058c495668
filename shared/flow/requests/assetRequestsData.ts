import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { readAssetRequest } from './assetRequests'

/** What a person has asked the brand for, the newest first. */
export const myAssetRequestsQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['my-asset-requests', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_tasks')
        .select('id, title, description, status, priority, due_date, assigned_group_id, custom_fields')
        .eq('workspace_id', workspaceId)
        .eq('created_by', userId)
        .contains('tags', ['asset-request'])
        .is('deleted_at', null)
        .order('created_at', { ascending: false })
        .limit(50)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ custom_fields, ...task }) => ({ ...task, request: readAssetRequest(custom_fields) }))
    },
    enabled: workspaceId !== '' && userId !== '',
  })

export type AssetRequestEntry = AnswerOf<typeof myAssetRequestsQuery>[number]

type Named = 'assets' | 'collections' | 'design_templates'

/** Up to eight records by a part of their name; without a text those changed last. */
export async function findNamed(table: Named, workspaceId: string, text: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from(table)
    .select('id, name')
    .eq('workspace_id', workspaceId)
    .ilike('name', `%${literal(text.trim())}%`)
    .order('updated_at', { ascending: false })
    .limit(8)
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ id, name }): Option => ({ value: id, label: name ?? '' }))
}

/** What a record is called of which only the id is known. */
export const nameQuery = (table: Named, id: string | null | undefined) =>
  queryOptions({
    queryKey: ['asset-request-name', table, id],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from(table)
        .select('name')
        .eq('id', id ?? '')
      return (await found.abortSignal(signal).maybeSingle().throwOnError()).data?.name ?? ''
    },
    enabled: Boolean(id),
    staleTime: 60_000,
  })
