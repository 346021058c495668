import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'

export type FieldChange = { field: string; oldValue: Json; newValue: Json }

export type WorkspaceActivity = {
  workspaceId: string | undefined
  userId: string | undefined
  /** The part of the product, such as "team" or "hr". */
  category: string
  /** What happened, such as "updated". */
  action: string
  entityType: string
  entityId?: string | null
  entityName?: string | null
  /** Looked up when neither is given. */
  actorName?: string | null
  actorEmail?: string | null
  details?: JsonObject
  changes?: FieldChange[]
}

/** Adds a line to the workspace's log and answers its id. A failure is a warning: what was recorded goes on. */
export async function recordWorkspaceActivity(activity: WorkspaceActivity): Promise<string | null> {
  const { workspaceId, userId, category, action, entityType, entityId, entityName, changes } = activity
  if (!workspaceId || !userId) return null
  try {
    const details: JsonObject = {
      category,
      entity_type: entityType,
      entity_id: entityId ?? null,
      entity_name: entityName ?? null,
      ...activity.details,
      ...(await actorOf(activity, userId)),
      ...(changes?.length ? { changes } : {}),
    }
    const row = { workspace_id: workspaceId, user_id: userId, action: `${entityType}_${action}`, details }
    const { data, error } = await backendClient.from('activity_log').insert(row).select('id').single()
    if (error) console.warn('[audit] failed to record event:', error.message)
    return data?.id ?? null
  } catch (error) {
    console.warn('[audit] unexpected error recording event:', error)
    return null
  }
}

async function actorOf({ actorName, actorEmail }: WorkspaceActivity, userId: string): Promise<JsonObject> {
  if (actorName || actorEmail) {
    return { ...(actorName && { actor_name: actorName }), ...(actorEmail && { actor_email: actorEmail }) }
  }
  const session = getOmnarSession()
  if (session?.user_id === userId) return { actor_name: session.display_name, actor_email: session.email }
  const profile = backendClient.from('profiles').select('display_name, email').eq('user_id', userId)
  const { data } = await profile.maybeSingle()
  return data ? { actor_name: data.display_name, actor_email: data.email } : {}
}

/** Records that something was made. */
export async function recordEntityCreated(
  workspaceId: string | undefined,
  userId: string | undefined,
  category: string,
  entityType: string,
  entityId: string,
  entityName?: string | null,
  details?: JsonObject,
): Promise<void> {
  const entity = { entityType, entityId, entityName }
  await recordWorkspaceActivity({ workspaceId, userId, category, action: 'created', ...entity, details })
}
