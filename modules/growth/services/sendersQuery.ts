import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** From where the person may send mail to many, the usual one first. */
export const sendersQuery = (workspaceId: string) =>
  backendQuery(['campaign-senders', workspaceId], () =>
    backendClient.rpc('campaign_senders', { p_workspace_id: workspaceId }),
  )
