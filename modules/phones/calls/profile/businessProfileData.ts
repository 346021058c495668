import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Each workspace has one row of both, or none yet. */
const first = <Row>(rows: Row[]): Row | null => rows[0] ?? null

export const useBusinessProfile = () => {
  const workspaceId = useWorkspaceId()
  const query = backendQuery(['telecom-kyc', workspaceId], () =>
    backendClient.from('tenant_telecom_kyc').select().eq('workspace_id', workspaceId),
  )
  return useQuery({ ...query, select: first })
}

/** How far the registration for texts to the United States has come. */
export const useA2pStatus = () => {
  const workspaceId = useWorkspaceId()
  const query = backendQuery(['a2p-status', workspaceId], () =>
    backendClient.from('telecom_registrations').select('a2p_status, problem').eq('workspace_id', workspaceId),
  )
  return useQuery({ ...query, select: first })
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
