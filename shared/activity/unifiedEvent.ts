import { colon } from '~/packages/core/languages/colon'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'

/** A row of `audit_unified_v`. Of where it came from only administrators see something. */
export type UnifiedAuditRow = {
  id: string
  source: string
  event_type?: string | null
  metadata?: Json
  actor_id?: string | null
  entity_type?: string | null
  entity_id?: string | null
  created_at: string
  category?: string | null
  result?: string | null
  related_asset_id?: string | null
  ip_address?: string | null
  user_agent?: string | null
  session_id?: string | null
  correlation_id?: string | null
  provider_type?: string | null
  before_state?: Json
  after_state?: Json
}

/** One thing that happened, with what stands behind it. */
export type UnifiedAuditEvent = {
  id: string
  source: string
  action: string
  title: string
  description: string | null
  category: string
  result: string
  /** Empty where nobody did it. */
  actor_id: string
  actor_name: string | null
  entity_id: string | null
  entity_type: string | null
  related_asset_id: string | null
  details: JsonObject
  created_at: string
  ip_address: string | null
  user_agent: string | null
  session_id: string | null
  /** The same for all that one request did. */
  correlation_id: string | null
  provider_type: string | null
  before_state: Json
  after_state: Json
}

const titleOf = (type: string) => type.replaceAll('_', ' ').replace(/(^|\s)\S/g, (start) => start.toUpperCase())

export function normalizeAuditEvent(row: UnifiedAuditRow): UnifiedAuditEvent {
  const details = jsonObject(row.metadata)
  const action = row.event_type ?? ''
  const name = jsonText(details.entity_name) || jsonText(details.email)
  return {
    id: String(row.id),
    source: row.source,
    action,
    title: name ? `${titleOf(action)}${colon()}${name}` : titleOf(action),
    description: jsonText(details.description) || null,
    category: row.category ?? 'system',
    result: row.result ?? 'success',
    actor_id: row.actor_id ?? '',
    actor_name: null,
    entity_id: row.entity_id || jsonText(details.entity_id) || null,
    entity_type: row.entity_type || jsonText(details.entity_type) || null,
    related_asset_id: row.related_asset_id ?? null,
    details,
    created_at: row.created_at,
    ip_address: row.ip_address ?? null,
    user_agent: row.user_agent ?? null,
    session_id: row.session_id ?? null,
    correlation_id: row.correlation_id ?? null,
    provider_type: row.provider_type ?? null,
    before_state: row.before_state ?? null,
    after_state: row.after_state ?? null,
  }
}
