import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The figures of the platform's calls and texts; 0 where nothing was counted. */
export const telecomStatsQuery = queryOptions({
  queryKey: ['telecom', 'stats'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient.rpc('get_platform_telecom_stats').abortSignal(signal).throwOnError()
    const [row] = data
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
    const numbers = backendClient.from('phone_numbers').select(columns).order('country_code').order('created_at')
    const [{ data }, pool] = await Promise.all([
      numbers.abortSignal(signal).throwOnError(),
      backendClient.from('platform_settings').select('setting_value').eq('setting_key', 'number_pool').maybeSingle(),
    ])
    const ids = [...new Set(data.map(({ workspace_id }) => workspace_id))]
    // Without their names the numbers are still worth showing.
    const named = ids.length > 0 ? await backendClient.rpc('workspace_names', { p_ids: ids }) : undefined
    return data.map((number) => {
      const name = named?.data?.find(({ id }) => id === number.workspace_id)?.name
      const isFree = number.workspace_id === pool.data?.setting_value
      return { ...number, workspaces: isFree ? null : { name: name ?? '(unknown workspace)' } }
    })
  },
})
export type AdminNumber = Awaited<ReturnType<NonNullable<typeof adminNumbersQuery.queryFn>>>[number]
