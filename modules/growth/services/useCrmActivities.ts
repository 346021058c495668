import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { expandActivityTypes } from '~/shared/records/timeline/activityTypes'

/** A call, mail, note or visit with a customer. */
export type Activity = Database['public']['Tables']['hub_crm_activities']['Row']

type RecordIds = { contactId?: string; companyId?: string; dealId?: string }

/** Notes, calls or mails of a record, as many kinds of them as are asked for; the latest first. */
export function useEntityActivitiesByType(types: string | string[], { contactId, companyId, dealId }: RecordIds) {
  const workspaceId = useWorkspaceId()
  const stored = expandActivityTypes(types)
  return useQuery({
    queryKey: ['entity-activities', workspaceId, stored, contactId, companyId, dealId],
    queryFn: async ({ signal }) => {
      let found = backendClient
        .from('hub_crm_activities')
        .select()
        .eq('workspace_id', workspaceId)
        .in('activity_type', stored)
      if (contactId) found = found.eq('contact_id', contactId)
      if (companyId) found = found.eq('company_id', companyId)
      if (dealId) found = found.eq('deal_id', dealId)
      const { data } = await found
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '' && Boolean(contactId || companyId || dealId),
  })
}

const columns = { contact: 'contact_id', company: 'company_id', deal: 'deal_id' } as const

/** The latest activities with a record, or of the whole workspace. */
export function useCrmActivities(entityType?: keyof typeof columns, entityId?: string) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['crm-activities', workspaceId, entityType, entityId],
    queryFn: async ({ signal }) => {
      let found = backendClient.from('hub_crm_activities').select().eq('workspace_id', workspaceId)
      if (entityType && entityId) found = found.eq(columns[entityType], entityId)
      const { data } = await found
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}
