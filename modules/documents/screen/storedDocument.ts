import { projectReader, type Stored } from '~/modules/create/services/access/storedProject'
import type { Design } from '~/shared/drawing/stored/design'
import { asStoredBody } from '~/modules/documents/services/documentBody'
import type { DocumentReferences } from '~/modules/documents/schema/references/documentReferences'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { waitingFileOf } from '~/modules/documents/services/waitingFile'
import type { Written } from '~/shared/editor/saving/documentSession'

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

type Text = {
  body: DocumentContent
  protection?: Protection
  /** Where its Word file lies, which nobody has read yet. */
  importedFile?: string
}

export type StoredDocument = Stored<Text> & {
  project: TextProject
  /** Stores a text that is no project, such as a template for customers. Only what was written here is stored. */
  store?: (content: DocumentContent, basedOn: number | null) => Promise<Written>
}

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

export const readDocument = projectReader({
  kind: 'document',
  read: (project): Text => ({
    body: bodyOf(project),
    protection: protectionOf(project),
    importedFile: waitingFileOf(project),
  }),
  readKept: (body: DocumentContent): Text => ({ body }),
})
