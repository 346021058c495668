import type { SupabaseClient } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'

type Client = SupabaseClient<Database>

/** A line that cannot be written is a warning; what it records goes on. */
async function quietly(failure: string, write: () => PromiseLike<{ error: unknown }>): Promise<void> {
  try {
    const { error } = await write()
    if (error) console.warn(failure, error)
  } catch (error) {
    console.warn(failure, error)
  }
}

async function actorOf(client: Client, details: JsonObject) {
  const { data } = await client.auth.getSession()
  const user = data.session?.user
  return {
    actor_user_id: user?.id ?? null,
    details: { actor_email: user?.email ?? null, ...details },
    user_agent: globalThis.navigator?.userAgent ?? null,
  }
}

type UserActivity = {
  platformUserId?: string
  /** Whose account it was done to. */
  targetUserId: string
  action: string
  details?: JsonObject
}

/** What was done to a person's account: a sign-out, a password mail, new rights. */
export function logPlatformUserActivity(client: Client, activity: UserActivity): Promise<void> {
  const { platformUserId, targetUserId, action, details = {} } = activity
  const target = { platform_user_id: platformUserId ?? null, user_id: targetUserId, action }
  return quietly('[platform-activity] failed to log:', async () =>
    client.from('platform_user_activity').insert({ ...target, ...(await actorOf(client, details)) }),
  )
}

type AccountActivity = {
  targetUserId?: string
  /** The workspace it was done to. */
  targetTenant?: string
  action: string
  resource?: string
  details?: JsonObject
}

/** What operators did to accounts and workspaces. */
export function logAccountActivity(client: Client, activity: AccountActivity): Promise<void> {
  const { targetUserId, targetTenant, action, resource, details = {} } = activity
  const target = { target_user_id: targetUserId ?? null, target_tenant: targetTenant ?? null }
  const done = { action, resource: resource ?? null }
  return quietly('[acc-activity] failed to log:', async () =>
    client.from('acc_activity_log').insert({ ...target, ...done, ...(await actorOf(client, details)) }),
  )
}

/** What an operator did in the console, in the signed-in person's name. */
export function logSuperAdminAction(
  action: string,
  target_type: string,
  target_id: string,
  target_name?: string,
  details?: JsonObject,
): Promise<void> {
  return quietly('[super-admin-log] failed to log:', () =>
    backendClient.from('super_admin_log').insert({ action, target_type, target_id, target_name, details }),
  )
}

type SharingChange = {
  workspaceId: string | undefined
  actorId: string | undefined
  actorName?: string
  entityType: string
  entityId?: string
  action: string
  details?: JsonObject
}

/** Who changed what others may see of the workspace's content. */
export async function recordTenantAudit(change: SharingChange): Promise<void> {
  const { workspaceId, actorId, actorName, entityType, entityId, action, details } = change
  if (!workspaceId || !actorId) return
  await quietly('[tenant-audit] failed to record activity:', () =>
    backendClient.from('brand_hub_audit_log').insert({
      workspace_id: workspaceId,
      entity_type: entityType,
      entity_id: entityId ?? actorId,
      action,
      actor_id: actorId,
      details: { ...details, ...(actorName && { actor_name: actorName }) },
    }),
  )
}
