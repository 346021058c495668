import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'

export type DamAuditEvent = {
  workspaceId: string
  /** An entity and a verb: "asset.downloaded". */
  action: string
  targetType: string
  targetId: string
  targetName?: string
  result?: string
  severity?: string
  correlationId?: string
  metadata?: JsonObject
}

/** Writes down what happened to a file or folder. It never fails what it tells of. */
export async function logDamAudit(event: DamAuditEvent): Promise<void> {
  const { workspaceId, action, targetType, targetId, targetName, result, severity, correlationId, metadata } = event
  const body = {
    workspace_id: workspaceId,
    action,
    target_type: targetType,
    target_id: targetId,
    target_name: targetName,
    result: result ?? 'success',
    severity: severity ?? 'info',
    correlation_id: correlationId,
    metadata: metadata ?? {},
    client: 'web',
  }
  const { error } = await backendClient.functions.invoke('dam-audit-log', { body })
  if (error) console.warn('[dam-audit] failed to record event:', error)
}
