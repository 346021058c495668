import { getOmnarSession } from '~/packages/db/sessionStore'
import { ownInspectionsQuery } from './safetyData'

/** What somebody is to inspect, for whoever downloads it. */
export const offlineInspectionsQuery = (workspaceId: string) =>
  ownInspectionsQuery(workspaceId, getOmnarSession()?.user_id ?? '')
