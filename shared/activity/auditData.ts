import { infiniteQueryOptions, keepPreviousData } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { quoted } from '~/packages/db/quoted'
import { literal } from '~/shared/records/filters'
import { withoutEchoes, type AuditEvent } from './auditEvents'
import { searchAuditActors } from './unifiedEventData'

/** What is wanted of the log; all of it where nothing is said. */
export type AuditFilter = {
  categories?: string[]
  actor_id?: string
  event_types?: string[]
  source?: string
  /** Instants: the first belongs to it, the last does not. */
  start_date?: string
  end_date?: string
  search?: string
  /** Only what was denied or failed. */
  isRefused?: boolean
}

const page = 50
/** As many as one answer holds. */
const mostAtOnce = 1000

/** Whoever is sought by name is found by what they did, too. */
const actorsOf = (workspaceId: string, { search = '' }: AuditFilter) => searchAuditActors(search, workspaceId)

const argumentsOf = (workspaceId: string, limit: number, filter: AuditFilter, actors: string[], last?: AuditEvent) => ({
  p_workspace_id: workspaceId,
  p_limit: limit,
  p_categories: filter.categories,
  p_actor_id: filter.actor_id,
  p_event_types: filter.event_types,
  p_source: filter.source,
  p_start_date: filter.start_date,
  p_end_date: filter.end_date,
  p_search: filter.search,
  p_actors: actors,
  p_result: filter.isRefused ? 'refused' : undefined,
  ...(last && { p_before: last.created_at, p_before_id: last.id }),
})

/** What happened in the workspace, the last first, as far as the person may know of it. */
export const auditLogQuery = (workspaceId: string, filter: AuditFilter) =>
  infiniteQueryOptions({
    queryKey: ['unified-audit-log', workspaceId, filter],
    queryFn: async ({ pageParam: last, signal }) => {
      const asked = argumentsOf(workspaceId, page, filter, await actorsOf(workspaceId, filter), last)
      return (await backendClient.rpc('get_unified_audit_log', asked).abortSignal(signal).throwOnError()).data
    },
    initialPageParam: undefined as AuditEvent | undefined,
    getNextPageParam: (events) => (events.length === page ? events.at(-1) : undefined),
    select: ({ pages }) => withoutEchoes(pages.flat()),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

/** The same lines by a plain question, for when the procedure fails. */
async function askDirectly(
  workspaceId: string,
  limit: number,
  filter: AuditFilter,
  actors: string[],
  last?: AuditEvent,
) {
  const { categories, actor_id, event_types, source, start_date, end_date, search, isRefused } = filter
  let rows = backendClient.from('audit_log').select().eq('workspace_id', workspaceId)
  if (categories) rows = rows.in('category', categories)
  if (actor_id) rows = rows.eq('actor_id', actor_id)
  if (event_types) rows = rows.in('event_type', event_types)
  if (source) rows = rows.eq('source', source)
  if (start_date) rows = rows.gte('created_at', start_date)
  if (end_date) rows = rows.lt('created_at', end_date)
  const orBy = actors.length > 0 ? `,actor_id.in.(${actors.join()})` : ''
  if (search) rows = rows.or(`words.ilike.${quoted(`%${literal(search)}%`)}${orBy}`)
  if (isRefused) rows = rows.neq('result', 'success')
  // What was done at once has the same time.
  if (last)
    rows = rows.or(`created_at.lt."${last.created_at}",and(created_at.eq."${last.created_at}",id.lt.${last.id})`)
  const latest = { ascending: false }
  const { data } = await rows.order('created_at', latest).order('id', latest).limit(limit).throwOnError()
  return data as AuditEvent[]
}

/** Up to so many lines for a file. */
export async function exportAuditLogs(workspaceId: string, filter: AuditFilter, limit = 10_000): Promise<AuditEvent[]> {
  const events: AuditEvent[] = []
  const actors = await actorsOf(workspaceId, filter)
  let isDirect = false
  while (events.length < limit) {
    const count = Math.min(mostAtOnce, limit - events.length)
    const last = events.at(-1)
    const asked = isDirect
      ? undefined
      : await backendClient.rpc('get_unified_audit_log', argumentsOf(workspaceId, count, filter, actors, last))
    if (asked?.error) {
      console.warn('[exportAuditLogs] RPC call failed, falling back to direct queries:', asked.error)
      isDirect = true
    }
    const more = asked?.data ?? (await askDirectly(workspaceId, count, filter, actors, last))
    events.push(...more)
    if (more.length < count) break
  }
  return withoutEchoes(events)
}
