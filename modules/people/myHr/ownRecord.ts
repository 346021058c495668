import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Inspections that the person has begun or was asked for. */
export const waitingInspectionsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['plotvex-inspections', 'waiting', workspaceId, userId], () =>
    backendClient
      .from('plotvex_inspections')
      .select('id, title')
      .eq('workspace_id', workspaceId)
      .eq('conducted_by', userId)
      .eq('status', 'in_progress'),
  )

/** What HR has of the person. */
export const ownRecordQuery = (workspaceId: string, userId: string) =>
  backendQuery(['my-employee-record', workspaceId, userId], () =>
    backendClient.from('employees').select().eq('workspace_id', workspaceId).eq('user_id', userId).limit(1),
  )
