/*
 * Holds the queries of the health screens and the two reads that serve exports. Loaders call the
 * database or a backend function, throw on an error so that the query fails instead of showing
 * empty figures, and pass loose JSON through the readers in `health`. Query keys carry each
 * parameter that changes the answer, and other screens use the same query objects to invalidate
 * them. The cost kinds come from different database functions, and `readCosts` brings them all to
 * the one `Cost` shape.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { asLines, operatorLog } from '~/modules/operators/services/operatorLog'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { jsonObject } from '~/packages/db/jsonObject'
import { type AuditRow, platformReport, readMetrics } from './health'

/** How the platform is at this moment. Where the database does not answer nothing here does: zeros would look like a calm day. */
async function loadSystemHealth(signal: AbortSignal) {
  // Times a read of a single id, the way to the database and back included. It is awaited before
  // the other requests start, so their load does not count towards the figure.
  const start = performance.now()
  await backendClient.from('workspaces').select('id').limit(1).abortSignal(signal).throwOnError()
  const dbResponseTime = Math.round(performance.now() - start)
  // These two do not depend on each other and run together. If either fails, the whole load fails.
  const [{ data: metrics }, { data: recentEvents }] = await Promise.all([
    backendClient.rpc('get_platform_health_metrics').abortSignal(signal).throwOnError(),
    operatorLog().limit(10).abortSignal(signal).throwOnError(),
  ])
  return { ...readMetrics(jsonObject(metrics)), dbResponseTime, recentEvents: asLines(recentEvents) }
}

/**
 * Asks again every minute. Other queries may retry quietly first, this one reports its first
 * failure.
 */
export const systemHealthQuery = queryOptions({
  queryKey: ['system-health'],
  queryFn: ({ signal }) => loadSystemHealth(signal),
  refetchInterval: 60_000,
  // An outage is told at once.
  retry: false,
})
export type SystemHealth = Awaited<ReturnType<typeof loadSystemHealth>>

/** What may need somebody. */
async function loadPlatformOverview(signal: AbortSignal) {
  // The key counts come from a backend function and the other figures from the database. Both must
  // answer before anything is shown.
  const [{ data }, keys] = await Promise.all([
    backendClient.rpc('get_platform_overview').abortSignal(signal).throwOnError(),
    callFunction('count-platform-keys', {}),
  ])
  const counts = jsonObject(data)
  // A missing or unreadable count becomes 0.
  const count = (name: string) => Number(counts[name]) || 0
  return {
    suspendedWorkspaces: count('suspended_workspaces'),
    superAdminCount: count('super_admins'),
    platformUserCount: count('platform_users'),
    recentActivityCount: count('recent_actions'),
    unresolvedAbuseFlags: count('abuse_flags'),
    configuredCredentials: keys.set,
    totalExpectedCredentials: keys.all,
    activeApiKeys: count('api_keys'),
    oldestCredentialUpdate: keys.oldest,
  }
}

export const platformOverviewQuery = queryOptions({
  queryKey: ['platform-overview'],
  queryFn: ({ signal }) => loadPlatformOverview(signal),
})

export const globalAiQuery = backendQuery(['ai-cloud-overview'], () => backendClient.rpc('get_global_ai_stats'))

export async function readPlatformReport(): Promise<string[][]> {
  // The time in the report is taken after the figures have arrived.
  const { data } = await backendClient.rpc('get_platform_report').throwOnError()
  return platformReport(jsonObject(data), new Date())
}

/** The whole trail, with the addresses of those who did it. */
export async function readAuditTrail(): Promise<AuditRow[]> {
  const rows = await fetchAllRows(operatorLog)
  // `flatMap` drops entries without an actor, because an empty array adds nothing, and the set
  // keeps each id once: a, null, a, b becomes a, b.
  const ids = [...new Set(rows.flatMap(({ actor_id }) => actor_id ?? []))]
  const { data } = await backendClient.from('profiles').select('user_id, email').in('user_id', ids).throwOnError()
  const emails = new Map(data.map(({ user_id, email }) => [user_id, email]))
  // `actor_id` is renamed to the field that `auditTable` reads. An actor without a profile gets no
  // email, and the table then shows the id instead.
  return asLines(rows).map(({ actor_id, ...row }) => ({
    ...row,
    super_admin_id: actor_id,
    actor_email: emails.get(actor_id ?? ''),
  }))
}

/**
 * 'person', 'model' and 'day' share one database function, the other kinds have one each.
 */
export type CostKind = 'workspace' | 'person' | 'model' | 'service' | 'feature' | 'step' | 'day'
export type Days = 1 | 7 | 30
export type Segment = 'all' | 'enterprise' | 'standard'

/** One line of the costs, whatever they are added up by. */
export type Cost = {
  /**
   * Identifies the line within its kind: a workspace id, or for services, features and steps the
   * name itself.
   */
  id: string
  name: string | null
  workspaceId?: string
  calls: number
  failures?: number
  tokens?: number
  credits?: number
  /** In dollars. */
  cost?: number
  /** What it was mostly for. */
  mostly?: string
  lastAt?: string
}

/** A moment on the first day of a window that ends today. Which day that is the server says, as in its sums. */
const firstDay = (days: Days) => new Date(Date.now() - (days - 1) * 86_400_000).toISOString()

/**
 * `p_segment` is sent for 'service' alone, and the other kinds are asked for by days only. Each
 * branch returns, so the call at the end serves the kinds that are left.
 */
async function readCosts(
  by: CostKind,
  p_days: Days,
  p_segment: string | undefined,
  signal: AbortSignal,
): Promise<Cost[]> {
  // At most 50 workspaces are asked for. Usage without a workspace gets the id 'platform' and no
  // `workspaceId`, so it still has a key of its own but does not pass for a workspace.
  if (by === 'workspace') {
    const { data } = await backendClient
      .rpc('get_ai_tenant_breakdown', { p_days, p_limit: 50 })
      .abortSignal(signal)
      .throwOnError()
    return data.map((row) => ({
      id: row.workspace_id || 'platform',
      name: row.workspace_name,
      workspaceId: row.workspace_id || undefined,
      calls: row.total_calls,
      tokens: row.total_tokens,
      credits: row.total_credits,
      cost: row.total_cost,
      mostly: row.top_feature,
      lastAt: row.last_active,
    }))
  }
  if (by === 'service') {
    // This function takes a starting moment and not a number of days. For 7 days `firstDay` goes
    // back 6, since today is the seventh; for 1 day it goes back none.
    const asked = { p_since: firstDay(p_days), p_segment }
    const { data } = await backendClient.rpc('get_ai_spend_by_service', asked).abortSignal(signal).throwOnError()
    return data.map(({ service, ...sums }) => ({ id: service, name: service, ...sums }))
  }
  if (by === 'feature') {
    const { data } = await backendClient.rpc('get_ai_action_cost_stats', { p_days }).abortSignal(signal).throwOnError()
    // Only the differing names are mapped. The remaining sums pass through under the names the
    // server gives them, so a renamed column there changes the result here.
    return data.map(({ feature, cost_estimate, ...sums }) => ({
      id: feature,
      name: feature,
      cost: cost_estimate,
      ...sums,
    }))
  }
  if (by === 'step') {
    const { data } = await backendClient
      .rpc('get_workflow_action_cost_stats', { p_days })
      .abortSignal(signal)
      .throwOnError()
    // Steps are charged in credits, so these lines have no cost in dollars and no tokens.
    return data.map(({ action_type, calls, credits_charged, last_used_at }) => ({
      id: action_type,
      name: action_type,
      calls,
      credits: credits_charged,
      lastAt: last_used_at,
    }))
  }
  // Needs no mapping: these rows already have the shape of `Cost`.
  const { data } = await backendClient.rpc('get_ai_costs_by', { p_by: by, p_days }).abortSignal(signal).throwOnError()
  return data
}

export const aiCostsQuery = (by: CostKind, days: Days, segment: Segment) =>
  queryOptions({
    queryKey: ['ai-cloud-costs', by, days, segment],
    // 'all' is a choice of the screen and is sent as undefined, which means no segment.
    queryFn: ({ signal }) => readCosts(by, days, segment === 'all' ? undefined : segment, signal),
    staleTime: 120_000,
  })

/** The latest requests to AI, whoever made them. */
export const aiActivityQuery = (days: Days) =>
  backendQuery(['ai-cloud-activity', days], () => backendClient.rpc('get_ai_activity', { p_days: days }), {
    staleTime: 60_000,
  })

/** What AI took in a window, in all. */
export const usePlatformSpend = (segment: Segment, days: Days) =>
  useQuery({
    ...backendQuery(['super-admin-spend-overview', segment, days], () =>
      backendClient.rpc('get_platform_spend_overview', {
        p_since: firstDay(days),
        p_segment: segment === 'all' ? undefined : segment,
      }),
    ),
    retry: false,
  })

/** Which functions of the backend ask AI, first those of which nothing remains. */
export const edgeCoverageQuery = backendQuery(
  ['ai-cloud-edge-coverage'],
  () =>
    backendClient
      .from('edge_function_registry')
      .select('function_slug, category, ai_logging_status, updated_at')
      .eq('uses_ai_gateway', true)
      .order('ai_logging_status', { ascending: false })
      .order('function_slug'),
  { staleTime: 300_000 },
)

const loadVoiceUsage = () => callFunction('elevenlabs-usage', {})
export const voiceUsageQuery = queryOptions({ queryKey: ['elevenlabs-usage'], queryFn: loadVoiceUsage })

export const quotaLeadersQuery = backendQuery(['quota-leaders'], () => backendClient.rpc('get_quota_leaders'))

/**
 * The Limits screen invalidates this key after closing a warning, so it is best taken from here
 * and not typed again.
 */
export const warningsQuery = backendQuery(['abuse-flags'], () => backendClient.rpc('get_open_warnings'))

export const cardTotalsQuery = backendQuery(['card-totals'], () => backendClient.rpc('get_card_totals'))
/**
 * The search is part of the key, so each search text has its own cached list.
 */
export const cardListQuery = (search: string) =>
  backendQuery(['card-list', `search ${search}`], () => backendClient.rpc('get_card_list', { p_search: search }))
export const walletPassesQuery = backendQuery(['wallet-passes'], () => backendClient.rpc('get_wallet_passes'))
