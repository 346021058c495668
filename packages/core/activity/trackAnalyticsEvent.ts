import type { JsonObject } from '~/packages/db/jsonObject'

type AnalyticsEvent = {
  workspaceId: string
  module: string
  entityType: string
  entityId?: string | null
  action: string
  source?: string
  metadata?: JsonObject
  actorRole?: string
}

/** Counts a use of something. Nobody waits for it, and nobody hears of a failure. */
export async function trackAnalyticsEvent(event: AnalyticsEvent): Promise<void> {
  const { workspaceId, module, entityType, entityId, action, source = 'unknown', metadata = {}, actorRole } = event
  const [{ workspaceFrom }, { getOmnarSession }] = await Promise.all([
    import('~/packages/db/workspaceFrom'),
    import('~/packages/db/sessionStore'),
  ])
  const session = getOmnarSession()
  const { error } = await workspaceFrom('analytics_events', workspaceId).insert({
    workspace_id: workspaceId,
    actor_user_id: session?.user_id ?? null,
    actor_role: actorRole ?? session?.role ?? null,
    module,
    entity_type: entityType,
    entity_id: entityId || null,
    action,
    source,
    metadata,
  })
  if (error) console.warn('[trackAnalyticsEvent] Insert error:', error.message)
}
