import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const ownSharesHref = '/ops/member/shares'

/** The person as a holder of shares, in each company of the workspace. */
export const ownHoldingsQuery = (workspaceId: string) =>
  backendQuery(['my-holdings', workspaceId], () =>
    backendClient.rpc('my_holder_records').select('id, entity_id, shares_owned').eq('workspace_id', workspaceId),
  )
