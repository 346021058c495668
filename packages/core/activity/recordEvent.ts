import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'

type WorkspaceEvent = {
  workspaceId: string
  /** In capitals, such as "DEAL_CREATED": automations start from it. */
  eventType: string
  assetId?: string
  actorId: string
  payload?: JsonObject
}

/** Writes down a fact about the workspace and answers its id. It never fails what it tells of. */
export async function recordEvent(event: WorkspaceEvent): Promise<string | null> {
  const { workspaceId, eventType, assetId, actorId, payload = {} } = event
  if (!getOmnarSession()) return null
  const { data, error } = await backendClient.rpc('record_event', {
    p_workspace_id: workspaceId,
    p_event_type: eventType,
    p_asset_id: assetId,
    p_actor_id: actorId,
    p_payload: payload,
  })
  if (error) console.warn('Failed to record event:', eventType, error)
  return data ?? null
}
