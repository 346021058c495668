import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { quoted } from '~/packages/db/quoted'
import { literal } from '~/shared/records/filters'
import { normalizeAuditEvent, type UnifiedAuditEvent, type UnifiedAuditRow } from './unifiedEvent'

const minute = 60_000

const eventsOf = (workspaceId: string) => backendClient.from('audit_unified_v').select().eq('workspace_id', workspaceId)

const toEvents = (rows: unknown) => (rows as UnifiedAuditRow[]).map(normalizeAuditEvent)

/** One event; null where there is none, or none for this person. */
export function useAuditEventDetail(eventId: string | null | undefined, source: string | null | undefined) {
  const workspaceId = useWorkspaceId()
  return useQuery(
    queryOptions({
      queryKey: ['audit-event-detail', workspaceId, source, eventId],
      queryFn: async ({ signal }) => {
        const rows = eventsOf(workspaceId).eq('source', source!).eq('id', eventId!).limit(1)
        const { data } = await rows.abortSignal(signal).throwOnError()
        return toEvents(data)[0] ?? null
      },
      enabled: Boolean(eventId && source && workspaceId),
      staleTime: 5 * minute,
    }),
  )
}

export type RelatedAuditEvents = Record<'correlation' | 'actor' | 'entity', UnifiedAuditEvent[]>

/** What was done in the same step, by the same person, and to the same record. */
export function useRelatedAuditEvents(event: UnifiedAuditEvent | null | undefined, limit = 10) {
  const workspaceId = useWorkspaceId()
  const { id, correlation_id, actor_id, entity_id } = event ?? {}
  return useQuery(
    queryOptions({
      queryKey: ['audit-event-related', workspaceId, id, correlation_id, actor_id, entity_id, limit],
      queryFn: async ({ signal }): Promise<RelatedAuditEvents> => {
        const latest = async (column: string, value: string | null | undefined, isWhole = false) => {
          if (!value) return []
          // What people did says more than that they signed in.
          const all = eventsOf(workspaceId).eq(column, value)
          const rows = column === 'actor_id' ? all.neq('source', 'identity') : all
          const others = isWhole ? rows : rows.neq('id', id!)
          const page = others.order('created_at', { ascending: false }).limit(limit)
          return toEvents((await page.abortSignal(signal).throwOnError()).data)
        }
        const [correlation, actor, entity] = await Promise.all([
          latest('correlation_id', correlation_id, true),
          latest('actor_id', actor_id),
          latest('entity_id', entity_id),
        ])
        return { correlation: correlation.filter((other) => other.id !== id), actor, entity }
      },
      enabled: Boolean(event && workspaceId),
      staleTime: minute,
    }),
  )
}

/** The people whose name or address holds a text. Nobody is found where that fails. */
export async function searchAuditActors(search: string, workspaceId?: string): Promise<string[]> {
  const text = search.trim()
  if (text.length < 2) return []
  if (workspaceId) {
    const asked = { p_workspace_id: workspaceId, p_search: text }
    const { data } = await backendClient.rpc('search_workspace_actor_ids', asked)
    const found: (string | { user_id: string })[] = data ?? []
    return found.map((entry) => (typeof entry === 'string' ? entry : entry.user_id)).filter(Boolean)
  }
  const pattern = quoted(`%${literal(text)}%`)
  const found = backendClient
    .from('profiles')
    .select('user_id')
    .or(`display_name.ilike.${pattern},email.ilike.${pattern}`)
  return ((await found.limit(50)).data ?? []).map(({ user_id }) => user_id)
}
