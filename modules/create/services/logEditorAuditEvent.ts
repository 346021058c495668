import type { FieldChange } from '~/packages/core/activity/recordWorkspaceActivity'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { isOnCanvas } from '~/shared/editor/projects/projectKinds'
import { trackStudioEvent } from './projects/trackStudioEvent'

type AuditVerb =
  | 'created'
  | 'updated'
  | 'deleted'
  | 'activated'
  | 'deactivated'
  | 'approved'
  | 'rejected'
  | 'sent'
  | 'signed'
  | 'exported'
  | 'imported'
  | 'cancelled'
  | 'completed'
  | 'started'
  | 'stopped'
  | 'uploaded'
  | 'downloaded'

type AuditEvent = {
  workspaceId: string
  userId: string
  category: string
  action: AuditVerb
  entityType: string
  entityId: string
  entityName: string
  details?: JsonObject
  changes?: FieldChange[]
}

export const auditAction = (verb: AuditVerb, entityType: string): string => `${entityType}_${verb}`

/** Writes down what an editor did and no table tells by itself; answers the line, or null where that failed. */
export async function logEditorAuditEvent(event: AuditEvent): Promise<string | null> {
  const { workspaceId, userId, category, action, entityType, entityId, entityName, details, changes } = event
  try {
    const row = {
      workspace_id: workspaceId,
      user_id: userId,
      action: auditAction(action, entityType),
      details: {
        category,
        entity_type: entityType,
        entity_id: entityId,
        entity_name: entityName,
        ...details,
        ...(changes?.length ? { changes } : {}),
      },
    }
    const { data, error } = await backendClient.from('activity_log').insert(row).select('id').single()
    if (error) console.error('Failed to log audit event:', error)
    return data?.id ?? null
  } catch (error) {
    console.error('Audit log error:', error)
    return null
  }
}

type Project = { id: string; name: string; kind?: string | null }

type ProjectEvent = Pick<AuditEvent, 'action' | 'entityType' | 'entityId' | 'details'>

/** Whoever is not signed in, as on another website, leaves no line. What a guest did stands where the project is. */
async function log(event: ProjectEvent, { id, name }: Project): Promise<void> {
  const userId = getOmnarSession()?.user_id
  const workspaceId = getCurrentWorkspaceId()
  if (!userId || !workspaceId) return
  const details = { ...event.details, design_id: id }
  const { data } = await backendClient.from('studio_projects').select('workspace_id').eq('id', id).maybeSingle()
  if (!data || data.workspace_id === workspaceId) {
    await logEditorAuditEvent({ ...event, workspaceId, userId, category: 'create', entityName: name, details })
    return
  }
  const facts = { entity_type: event.entityType, entity_id: event.entityId, entity_name: name, ...details }
  const act = auditAction(event.action, event.entityType)
  const { error } = await backendClient.rpc('log_project_act', { project: id, act, facts })
  if (error) console.error('Failed to log audit event:', error)
}

const typeOf = ({ kind }: Project): string => (!kind || isOnCanvas(kind) ? 'design' : kind)

/** A project was saved as a file, or made of one; `form` is the kind of file. */
export function logFile(action: 'exported' | 'imported', project: Project, form: string): void {
  void log({ action, entityType: typeOf(project), entityId: project.id, details: { format: form } }, project)
  if (action === 'exported') void trackStudioEvent(project.id, 'downloaded')
}

/** A project was opened to others: by a link, or to somebody outside. */
export const logSharing = (entityType: 'share_link' | 'external_share', entityId: string, project: Project): void =>
  void log({ action: 'created', entityType, entityId }, project)
