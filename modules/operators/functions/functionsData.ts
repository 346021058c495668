/*
 * Holds the queries behind the function screens, nearly all of them plain selects on backend
 * tables narrowed by the function's slug. The list query turns the chosen state and search words
 * into conditions on the server, so its conditions have to agree with `stateOfFunction`, which
 * labels the rows afterwards. Several query keys start with the shared `registry` name, which lets
 * one invalidation by that prefix reach them together. `readUsage` stands apart: it can be called
 * directly, and `usageQuery` wraps it without keeping the answer.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import type { FunctionUsage } from './functions'

/**
 * First part of several query keys. Other files write the same word out when they invalidate, so a
 * change here must be made there too.
 */
const registry = 'edge-function-registry'
/**
 * The slug is selected twice: once under the alias `id`, which makes it the identity of a listed
 * row, and once under its own name.
 */
const columns =
  'id:function_slug, function_slug, display_name, category, description, status, is_protected, chosen_version, current_version, callers, last_invoked_at, last_health_status, matches_source'

const rows = () => backendClient.from('edge_function_registry').select(columns)

/** Narrows functions to those of a state, as `stateOfFunction` tells them. */
function ofState<Rows extends ReturnType<typeof rows>>(found: Rows, state: string | undefined): Rows {
  // Retired comes first because it is the one state that asks for a status other than active.
  if (state === 'retired') return found.eq('status', 'deprecated') as Rows
  // Without a state nothing is narrowed, so retired functions are listed as well.
  const active = state ? (found.eq('status', 'active') as Rows) : found
  if (state === 'failed') return active.eq('last_health_status', 'failed') as Rows
  // Failed functions are left out because `stateOfFunction` ranks `failed` above `older`. The null
  // test is needed since in SQL a null is neither equal nor unequal to `failed`: a rolled back
  // function that was never checked would otherwise drop out of the list.
  if (state === 'older')
    return active
      .not('chosen_version', 'is', null)
      .or('last_health_status.is.null,last_health_status.neq.failed') as Rows
  // A healthy function with a chosen version is shown as `older`, so it must not appear here too.
  if (state === 'healthy') return active.eq('last_health_status', 'healthy').is('chosen_version', null) as Rows
  if (state === 'unchecked') return active.is('last_health_status', null).is('chosen_version', null) as Rows
  return active
}

export const functionsPageQuery = (state: ListState) =>
  listPageQuery(registry, 'platform', state, () => {
    // Only the first chosen state is applied, even if the filter holds more.
    let found = ofState(rows(), state.filters.state?.[0])
    const words = buildSearchFilter(state.search, { columns: ['function_slug', 'description', 'category'] })
    // Joined to the state condition, not put in its place: a row must match the state and one of
    // the searched columns.
    if (words) found = found.or(words)
    return inOrder(found, state.sort)
  })

export type ListedFunction = AnswerOf<typeof functionsPageQuery>['data'][number]

const namedQuery = (slug: string) =>
  backendQuery([registry, 'one', slug], () =>
    backendClient.from('edge_function_registry').select().eq('function_slug', slug),
  )
export type FunctionRecord = AnswerOf<typeof namedQuery>[number]

export const functionQuery = (slug: string) => ({
  ...namedQuery(slug),
  // The cache keeps the whole answer as a list, and this picks the first row on reading. An
  // unknown slug gives `null`, which differs from the `undefined` of a query still loading.
  select: ([row]: FunctionRecord[]) => row ?? null,
})

/**
 * Asks for the exact count without fetching the rows themselves.
 */
const countOnly = () => backendClient.from('edge_function_registry').select('id', { count: 'exact', head: true })

export const functionFiguresQuery = queryOptions({
  queryKey: [registry, 'figures'],
  queryFn: async ({ signal }) => {
    // The five counts run at once and share one signal, so cancelling the query stops them all.
    // `throwOnError` turns a backend error into a rejection, and a single rejection fails the
    // whole query rather than showing some figures as zero.
    const [all, failed, older, retired, different] = await Promise.all([
      countOnly().abortSignal(signal).throwOnError(),
      countOnly().eq('status', 'active').eq('last_health_status', 'failed').abortSignal(signal).throwOnError(),
      countOnly().eq('status', 'active').not('chosen_version', 'is', null).abortSignal(signal).throwOnError(),
      countOnly().eq('status', 'deprecated').abortSignal(signal).throwOnError(),
      countOnly().eq('matches_source', false).abortSignal(signal).throwOnError(),
    ])
    // Matched by position, so the names here must keep the order of the requests above.
    const [total, failing, back, gone, drifted] = [all, failed, older, retired, different].map(
      ({ count }) => count ?? 0,
    )
    return { total, failing, back, gone, drifted }
  },
})

export const versionsQuery = (slug: string) =>
  backendQuery(['edge-function-versions', slug], () =>
    backendClient
      .from('edge_function_versions')
      .select('id, version_number, source_hash, created_at')
      .eq('function_slug', slug)
      .order('version_number', { ascending: false }),
  )
export type FunctionVersion = AnswerOf<typeof versionsQuery>[number]

/**
 * Sorted before it is cut, so what remains are the 200 newest events.
 */
export const eventsQuery = (slug: string) =>
  backendQuery(['edge-function-audit', slug], () =>
    backendClient
      .from('edge_function_audit_log')
      .select()
      .eq('function_slug', slug)
      .order('created_at', { ascending: false })
      .limit(200),
  )

export const callsQuery = (slug: string) =>
  backendQuery([registry, 'calls', slug], () =>
    backendClient
      .from('edge_function_calls')
      .select('day, calls, failures')
      .eq('function_slug', slug)
      .order('day', { ascending: false })
      .limit(30),
  )

/** Read anew each time: it decides whether a function may go without a further question. */
export async function readUsage(slug: string): Promise<FunctionUsage> {
  // The procedure answers with a list, of which the first row is taken.
  const { data } = await backendClient.rpc('edge_function_usage', { p_slug: slug }).throwOnError()
  const [found] = data
  // A missing row must not pass for zero use, because `retiringReason` would then write that the
  // function was verified as unused.
  if (!found) throw new Error('The use of this function could not be read')
  return {
    slug,
    callers: found.callers,
    invocations7d: found.invocations_7d,
    invocations30d: found.invocations_30d,
    lastInvokedAt: found.last_invoked_at,
  }
}

/**
 * Nothing is kept once no component uses it, and what is there counts as stale at once, so an old
 * figure does not decide a retirement.
 */
export const usageQuery = (slug: string) =>
  queryOptions({ queryKey: [registry, 'usage', slug], queryFn: () => readUsage(slug), gcTime: 0, staleTime: 0 })

export const policyQuery = (slug: string) =>
  backendQuery(['edge-function-policy', slug], () =>
    backendClient.from('edge_function_policies').select().eq('function_slug', slug),
  )

export const risksQuery = (includeResolved = false) =>
  backendQuery(['edge-function-risks', includeResolved], () => {
    // The flag is also part of the key, so the open risks and the full list are cached apart.
    const risks = backendClient.from('edge_function_risks').select()
    const wanted = includeResolved ? risks : risks.is('resolved_at', null)
    return wanted.order('severity').order('last_seen_at', { ascending: false })
  })
export type FunctionRisk = AnswerOf<typeof risksQuery>[number]

export const approvalsQuery = (statuses: string[] = []) =>
  backendQuery(['edge-function-approvals', statuses.join(',') || 'all'], () => {
    const approvals = backendClient.from('edge_function_deployment_approvals').select()
    // An empty list means every status. Passed on to `in`, it would match no row at all.
    const wanted = statuses.length > 0 ? approvals.in('status', statuses) : approvals
    return wanted.order('requested_at', { ascending: false })
  })
export type Approval = AnswerOf<typeof approvalsQuery>[number]

export const operatorsQuery = backendQuery(['platform-operators', 'names'], () =>
  backendClient.from('platform_users').select('user_id, person:profiles(display_name, email)').eq('is_active', true),
)
