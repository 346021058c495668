/*
 * Defines the two queries behind the numbers tab: the platform's totals, and the numbers joined
 * with their holders' names. Both keys begin with 'telecom', so one invalidation of that prefix
 * refreshes them together.
 */
import { queryOptions } from '@tanstack/react-query'
import { readWorkspaceNames } from '~/modules/operators/services/findWorkspaces'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** The figures of the platform's calls and texts; 0 where nothing was counted. */
export const telecomStatsQuery = queryOptions({
  queryKey: ['telecom', 'stats'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient.rpc('get_platform_telecom_stats').abortSignal(signal).throwOnError()
    const [row] = data
    // Turns null, undefined and anything that is not a number into 0, and a count sent as text
    // into a number: '12' gives 12.
    const of = (value: unknown) => Number(value ?? 0) || 0
    return {
      totalCalls: of(row?.total_calls),
      totalSms: of(row?.total_sms),
      activeNumbers: of(row?.active_numbers),
      activeWorkspaces: of(row?.active_workspaces),
      voiceAgents: of(row?.voice_agents),
      monthlySpendCents: of(row?.monthly_spend_cents),
      callMinutes: of(row?.call_minutes),
    }
  },
})

const columns =
  'id, number_e164, phone_number, country_code, status, is_sms_enabled, is_call_enabled, number_mode, provider, capabilities, workspace_id, provider_cost_cents, margin_cents'

/** Every number with the workspace that holds it; none for those that wait in the pool. */
export const adminNumbersQuery = queryOptions({
  queryKey: ['telecom', 'admin-numbers'],
  queryFn: async ({ signal }) => {
    // Builds a new query at each call. The id comes last to settle ties, so rows of equal country
    // and time keep one order however often they are read.
    const sorted = () =>
      backendClient.from('phone_numbers').select(columns).order('country_code').order('created_at').order('id')
    const [data, pool] = await Promise.all([
      fetchAllRows(() => sorted().abortSignal(signal)),
      backendClient.from('platform_settings').select('setting_value').eq('setting_key', 'number_pool').maybeSingle(),
    ])
    const names = await readWorkspaceNames(
      data.map(({ workspace_id }) => workspace_id),
      signal,
    )
    // Keeps two cases apart: workspaces is null for the pool, and an object with a null name for a
    // holder without a known name.
    return data.map((number) => {
      const isFree = number.workspace_id === pool.data?.setting_value
      return { ...number, workspaces: isFree ? null : { name: names.get(number.workspace_id) ?? null } }
    })
  },
})
/**
 * Derived from the query, so a change to its rows reaches the components without a second
 * definition.
 */
export type AdminNumber = Awaited<ReturnType<NonNullable<typeof adminNumbersQuery.queryFn>>>[number]
