import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const consentRequestsQuery = (userId: string, workspaceId: string) =>
  queryOptions({
    queryKey: ['notetaker-consent-requests', userId, workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('notetaker_sms_consent_requests')
        .select('id, patient_name, phone, status, created_at, expires_at, signed_at, contact_id')
        .eq('workspace_id', workspaceId)
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: userId !== '' && workspaceId !== '',
  })
