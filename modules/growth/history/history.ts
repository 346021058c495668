import type { Json } from '~/packages/db/database.types'

export type RecordKind = 'contact' | 'company' | 'deal'

/** One line of the history of customer records. */
export type HistoryEntry = {
  entity_type: RecordKind | 'workspace'
  entity_id: string
  activity_type: 'created' | 'updated' | 'deleted' | 'ai_data_fix' | 'ai_data_analysis'
  title: string
  description?: string | null
  /** On the pages of these records it shows as well. */
  related_contact_id?: string | null
  related_company_id?: string | null
  related_deal_id?: string | null
  metadata?: Json
}

const nouns: Record<RecordKind, string> = { contact: 'Contact', company: 'Company', deal: 'Deal' }

/** What is left to tell of records that were deleted together: one line for each, all with the same time. */
export function bulkDeletionEntries(kind: RecordKind, ids: string[], now: Date): HistoryEntry[] {
  return ids.map((id) => ({
    entity_type: kind,
    entity_id: id,
    activity_type: 'deleted',
    title: `${nouns[kind]} deleted (bulk)`,
    metadata: { bulk_delete: true, deleted_at: now.toISOString() },
  }))
}
