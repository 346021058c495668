import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const useBusinessProfile = () => {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['telecom-kyc', workspaceId], () =>
      backendClient.from('tenant_telecom_kyc').select().eq('workspace_id', workspaceId).maybeSingle(),
    ),
  )
}

/** How far the registration for texts to the United States has come. */
export const useA2pStatus = () => {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['a2p-status', workspaceId], () =>
      backendClient
        .from('telecom_registrations')
        .select('a2p_status, problem')
        .eq('workspace_id', workspaceId)
        .maybeSingle(),
    ),
  )
}

export const businessAddressesQuery = (workspaceId: string) =>
  backendQuery(['business-addresses', workspaceId], () =>
    backendClient
      .from('telecom_addresses')
      .select('id, country_code, number_type, address, status')
      .eq('workspace_id', workspaceId)
      .order('country_code'),
  )

/** Only what somebody has changed: a colleague may have filled in the rest meanwhile. */
export const saveTelecomKyc = (workspace_id: string, changes: Partial<BusinessProfile>) =>
  backendClient
    .from('tenant_telecom_kyc')
    .upsert({ workspace_id, ...changes }, { onConflict: 'workspace_id' })
    .throwOnError()
