import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { ACTIVE_CALL_STATUSES } from './callStatus'

/** What is older was never ended, by whichever system wrote it. */
const longestCall = 4 * 3_600_000

/** The call that somebody has with a contact at this moment, also where only the number tells that it is them. */
export function useActiveContactCall(contactId: string) {
  const workspaceId = useWorkspaceId()
  const { data = null } = useQuery({
    queryKey: ['crm-activities', 'active-call', workspaceId, contactId],
    queryFn: async ({ signal }) => {
      const { data: calls, error } = await backendClient
        .rpc('calls_of_contact', { p_contact_id: contactId }, { get: true })
        .select('id, twilio_sid, from_number, to_number, status, created_by')
        .eq('type', 'call')
        .in('status', ACTIVE_CALL_STATUSES)
        .gt('created_at', new Date(Date.now() - longestCall).toISOString())
        .order('created_at', { ascending: false })
        .limit(1)
        .abortSignal(signal)
      // It only adds to the page.
      if (error) console.warn('Error checking active call:', error.message)
      return calls?.[0] ?? null
    },
    enabled: workspaceId !== '',
  })
  return data
}
