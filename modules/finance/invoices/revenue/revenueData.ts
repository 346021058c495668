import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { deleteRow } from '~/shared/records/changeRow'

export type RevenueSchedule = Database['public']['Tables']['revenue_schedules']['Row']

export const revenueSchedulesQuery = (workspaceId: string, seller: string | null) =>
  queryOptions({
    queryKey: ['revenue-schedules', workspaceId, seller],
    queryFn: ({ signal }) =>
      fetchAllRows(() => {
        const schedules = backendClient.from('revenue_schedules').select().eq('workspace_id', workspaceId)
        const ours = seller ? schedules.eq('entity_id', seller) : schedules
        return ours.order('end_date', { ascending: false }).order('id').abortSignal(signal)
      }),
    enabled: workspaceId !== '',
  })

type NewSchedule = Omit<Database['public']['Tables']['revenue_schedules']['Insert'], 'workspace_id'>

/** Repeated with the same id it changes nothing. */
export async function insertSchedule(workspaceId: string, schedule: NewSchedule): Promise<void> {
  const row = { ...schedule, workspace_id: workspaceId }
  await backendClient.from('revenue_schedules').upsert(row, { ignoreDuplicates: true }).throwOnError()
}

export const deleteSchedule = (id: string): Promise<void> => deleteRow('revenue_schedules', id)
