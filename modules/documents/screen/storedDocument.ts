import { folderToBeginIn } from '~/modules/create/services/projects/folderToBeginIn'
import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { Design } from '~/shared/drawing/stored/design'
import { asStoredBody } from '~/modules/documents/services/documentBody'
import type { DocumentReferences } from '~/modules/documents/schema/references/documentReferences'
import type { DocumentPageSettings } from '~/modules/documents/services/pageSettings'
import type { Written } from '~/shared/editor/saving/documentSession'
import { findDraft } from '~/shared/editor/saving/drafts'

/** What is stored of a document, and kept in the browser until it is. */
export type DocumentContent = {
  content: string
  page_settings?: Partial<DocumentPageSettings>
  references?: DocumentReferences
  name?: string
  /** The name is the first line, until somebody gives another one. */
  isNamedByText?: boolean
  word_goal?: number | null
}

/** What everybody else finds a document as. */
export type Protection = {
  /** Only its author and those who manage projects change it. */
  isProtected: boolean
  /** Opens to be read first, also for those who may write. */
  opensReadOnly: boolean
}

/** With what its template fixes of its look. */
export type TextProject = Design & { restrictions?: unknown; source_template_id?: string | null }

export type StoredDocument = {
  project: TextProject
  body: DocumentContent
  protection?: Protection
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Where its Word file lies, which nobody has read yet. */
  importedFile?: string
  /** Opened from this browser: what is written there waits to be saved. */
  isKept?: boolean
  /** Stores a text that is no project, such as a template for customers. Only what was written here is stored. */
  store?: (content: DocumentContent, basedOn: number | null) => Promise<Written>
}

/** The row of a document that has none, or whose row cannot be read just now. */
export const documentWithoutRow = (id: string, workspace_id: string, name: string): Design => ({
  id,
  name,
  workspace_id,
  folder_id: folderToBeginIn(),
  kind: 'document',
  project_type: 'document',
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

/** In its file the text has company, in its row it stands alone. */
export function bodyOf({ content, content_storage_key, ...row }: Design): DocumentContent {
  const { page_settings } = row as { page_settings?: Partial<DocumentPageSettings> | null }
  const settings = { page_settings: page_settings ?? undefined }
  if (content_storage_key) return { ...settings, ...asStoredBody(content, content_storage_key) }
  return { ...settings, content: typeof content === 'string' ? content : '' }
}

function protectionOf(row: Design): Protection {
  const { is_protected, opens_read_only } = row as { is_protected?: boolean; opens_read_only?: boolean }
  return { isProtected: is_protected === true, opensReadOnly: opens_read_only === true }
}

function importedFileOf(row: Design): string | undefined {
  const { import_storage_key } = row as { import_storage_key?: string | null }
  return (!row.content_storage_key && import_storage_key) || undefined
}

/** Work that was written without a connection, in a browser that was closed or reloaded since. */
async function readKept(id: string): Promise<StoredDocument | null> {
  const draft = await findDraft<DocumentContent>(id)
  if (!draft || draft.editorType !== 'document') return null
  const row = documentWithoutRow(id, draft.tenantId, draft.content.name ?? '')
  const isNew = draft.basedOn === null
  return { project: { ...row, current_version: draft.basedOn }, body: draft.content, isNew, isKept: true }
}

async function readDocument(id: string): Promise<StoredDocument | null> {
  try {
    const project = await fetchDesignProject(id)
    if (project) {
      const body = project.kind === 'document' ? bodyOf(project) : { content: '' }
      return { project, body, protection: protectionOf(project), importedFile: importedFileOf(project) }
    }
    const kept = await readKept(id)
    // A document that was stored once and is not there any more was deleted, or is closed to this person.
    return kept?.isNew ? kept : null
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : null
    if (kept) return kept
    throw error
  }
}

/** A document as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredDocument(id: string, isBegun: boolean) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-document', id],
    queryFn: () => readDocument(id),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
  })
}
