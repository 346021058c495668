import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'

export type StudioEvent = {
  workspaceId: string
  /** "created" with the template from which a project was begun. */
  action: 'created' | 'duplicated' | 'imported' | 'deleted'
  projectIds: string[]
  templateId?: string
  /** Its `source` names where the act began. */
  metadata?: JsonObject
}

/** Writes down what became of templates and projects, one row for each project. */
export async function recordStudioTemplateEvent(event: StudioEvent): Promise<void> {
  const { workspaceId: workspace_id, action, projectIds, templateId, metadata = {} } = event
  if (!getOmnarSession()) return
  const template = templateId
    ? await backendClient.from('design_templates').select('id').eq('id', templateId).maybeSingle()
    : undefined
  const template_id = template?.data?.id ?? null
  // A template may be gone by now, or never have been one of ours.
  const kept = templateId && !template_id ? { ...metadata, original_template_id: templateId } : metadata
  const rows = projectIds.map((project_id) => ({ workspace_id, action, template_id, project_id, metadata: kept }))
  const { error } = await backendClient.from('studio_template_events').insert(rows)
  if (error) console.warn('[trackStudioEvent] Insert error:', error.message)
}

/** Counts what people do with templates and projects. Nobody waits for it, and nobody hears of a failure. */
export function trackStudioEvent(event: StudioEvent): void {
  const { workspaceId, action, projectIds, templateId, metadata } = event
  const tellFailure = (error: unknown) =>
    console.error('[trackStudioEvent] Failed to record event:', error instanceof Error ? error.message : error)
  recordStudioTemplateEvent(event).catch(tellFailure)
  trackAnalyticsEvent({
    workspaceId,
    module: 'studio',
    entityType: templateId ? 'template' : 'project',
    entityId: templateId ?? projectIds[0],
    action: templateId && action === 'created' ? 'used' : action,
    source: typeof metadata?.source === 'string' ? metadata.source : undefined,
    metadata: projectIds.length > 1 ? { ...metadata, count: projectIds.length } : metadata,
  }).catch(tellFailure)
}
