import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** What HR has of the person. */
export const ownRecordQuery = (workspaceId: string, userId: string) =>
  backendQuery(['my-employee-record', workspaceId, userId], () =>
    backendClient.from('employees').select().eq('workspace_id', workspaceId).eq('user_id', userId).limit(1),
  )
