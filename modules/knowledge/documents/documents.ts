import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import type { Tone } from '~/shared/ui/tones'

/** What is known of a document besides its row. */
export type DocumentFacts = {
  title?: string
  size?: number
  visibility?: string
  is_restricted?: boolean
  storage_path?: string
  source_document_id?: string
  extracted?: boolean
  extracted_page_id?: string
  extraction_error?: string
  extraction_error_code?: string
  extraction_error_raw?: string
  [name: string]: Json | undefined
}

/** A source of the knowledge base, as its lists have it. */
export type KnowledgeDocument = {
  id: string
  entity_id: string
  entity_type: string
  name: string
  mime_type: string | null
  created_at: string
  updated_at: string
  created_by: string | null
  folder_id: string | null
  status: string | null
  effective_status?: string | null
  sync_status?: string | null
  chunk_count: number
  metadata: DocumentFacts
  /** Whether this person may change it, and say who opens it. */
  can_edit: boolean
  can_manage: boolean
}

export type KnowledgeDocumentPage = {
  documents: KnowledgeDocument[]
  /** Whether this person may put something beside them. */
  can_add: boolean
  /** Whether they may say who opens the folder. */
  can_share: boolean
  totalCount: number
  page: number
  limit: number
  totalPages: number
}

/** What people call it: the kind of its file stands beside it. */
export const shownName = ({ name, entity_type }: Pick<KnowledgeDocument, 'name' | 'entity_type'>): string =>
  entity_type === 'knowledge_page' || entity_type === 'transcription'
    ? name
    : name.replace(/(.)\.[a-z0-9]{1,5}$/i, '$1')

const statusOf = ({ effective_status, status }: Pick<KnowledgeDocument, 'effective_status' | 'status'>) =>
  effective_status ?? status

const missingCodes = ['FILE_MISSING', 'EXTRACTOR_AUTH_FAILED']
const missingWords = [
  'failed to access uploaded file',
  "couldn't find the uploaded file",
  'failed to fetch file: http 404',
  'http 401',
  'failed to read text file from storage',
]

/** Whether the stored file itself is gone, and not only hard to read. */
export function isFileMissing(facts: DocumentFacts | null | undefined): boolean {
  if (!facts) return false
  const { extraction_error: error, extraction_error_code: code, extraction_error_raw: raw } = facts
  if (missingCodes.includes(code ?? '')) return true
  const words = (error ?? raw ?? '').toLowerCase()
  if (missingWords.some((one) => words.includes(one))) return true
  return Boolean(error) && !facts.storage_path && !facts.source_document_id
}

export type SourceBadge = { label: Text; tone: Tone; icon: 'alert' | 'loader' | 'sparkles' | 'circle' }

/** How far the AI is with a document, in a word. */
export function sourceStatusBadge(document: KnowledgeDocument): SourceBadge | undefined {
  const { metadata, sync_status, chunk_count } = document
  const status = statusOf(document)
  if (metadata.extraction_error)
    return {
      label: isFileMissing(metadata)
        ? text('kb:status.fileMissing', 'File Missing')
        : text('kb:status.extractFailed', 'Extract Failed'),
      tone: 'amber',
      icon: 'alert',
    }
  if (status === 'processing' && metadata.extracted !== true)
    return { label: text('kb:status.extracting', 'Extracting…'), tone: 'blue', icon: 'loader' }
  if (status === 'pending' || sync_status === 'pending' || status === 'processing')
    return { label: text('kb:status.adding', 'Adding to Knowledge Base…'), tone: 'amber', icon: 'loader' }
  if (status === 'indexed' || (status === 'ready' && chunk_count > 0))
    return { label: text('kb:status.indexed', 'In Knowledge Base'), tone: 'green', icon: 'sparkles' }
  if (status === 'error') return { label: text('kb:status.failed', 'Failed'), tone: 'red', icon: 'alert' }
  if (status === 'empty') return { label: text('kb:status.empty', 'Empty'), tone: 'neutral', icon: 'circle' }
  return undefined
}

export type SourceStatus =
  | 'file_missing'
  | 'extraction_error'
  | 'processing'
  | 'ready'
  | 'stuck'
  | 'placeholder'
  | 'unsupported'

const extractable =
  /pdf|word|sheet|excel|presentation|powerpoint|^text\/|json|\.(pdf|docx?|xlsx?|pptx?|txt|md|csv|json|html?)$/i

/** What can be done about a document as it is now. */
export function sourceStatusClass(document: KnowledgeDocument): SourceStatus {
  const { metadata, mime_type, name, entity_type } = document
  if (metadata.extraction_error) return isFileMissing(metadata) ? 'file_missing' : 'extraction_error'
  if (statusOf(document) === 'processing') return 'processing'
  if (entity_type === 'knowledge_page' || entity_type === 'transcription' || metadata.extracted_page_id) return 'ready'
  if (!extractable.test(mime_type ?? '') && !extractable.test(name)) return 'unsupported'
  return metadata.storage_path || metadata.source_document_id ? 'stuck' : 'placeholder'
}

const longestWork = 3_600_000

/** Whether its status may change by itself any moment. After an hour nobody counts on that any more. */
export function isInProgress(document: KnowledgeDocument, now: number): boolean {
  const isWorking = ['processing', 'placeholder'].includes(statusOf(document) ?? '')
  return isWorking && !document.metadata.extraction_error && now - Date.parse(document.updated_at) < longestWork
}

/** The newest first; what has no time comes last. */
export function inOrder(documents: KnowledgeDocument[]): KnowledgeDocument[] {
  const timeOf = ({ created_at }: KnowledgeDocument) => Date.parse(created_at) || 0
  return documents.toSorted((one, other) => timeOf(other) - timeOf(one) || (one.id < other.id ? -1 : 1))
}
