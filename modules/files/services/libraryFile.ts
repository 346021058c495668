import { text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Choice } from '~/shared/records/filters'

type Row = Database['public']['Tables']['assets']['Row']

/** A file of the library. Mirrored designs have no stored file; they open in their editor. */
export type LibraryFile = Pick<
  Row,
  | 'id'
  | 'workspace_id'
  | 'name'
  | 'title'
  | 'description'
  | 'type'
  | 'url'
  | 'web_edit_url'
  | 'thumbnail_url'
  | 'state'
  | 'tags'
  | 'size'
  | 'folder_id'
  | 'user_id'
  | 'metadata'
  | 'restrictions'
  | 'expires_on'
  | 'created_at'
  | 'updated_at'
>

/** What lists and pages read of a file. */
export const fileColumns =
  'id, workspace_id, name, title, description, type, url, web_edit_url, thumbnail_url, state, tags, size, folder_id, user_id, metadata, restrictions, expires_on, created_at, updated_at'

export type StoredFile = {
  storageKey?: string
  mimeType?: string
  width?: number
  height?: number
  /** Pictures of the file beside it: some 320 and some 1600 pixels wide. */
  thumbKey?: string
  previewKey?: string
}

const textIn = (value: unknown) => (typeof value === 'string' ? value : undefined)
const numberIn = (value: unknown) => (typeof value === 'number' ? value : undefined)

/** What is known of the stored file itself. */
export function storedFile({ metadata }: Pick<LibraryFile, 'metadata'>): StoredFile {
  const { storageKey, mimeType, width, height, thumbKey, previewKey } = jsonObject(metadata)
  return {
    storageKey: textIn(storageKey),
    mimeType: textIn(mimeType),
    width: numberIn(width),
    height: numberIn(height),
    thumbKey: textIn(thumbKey),
    previewKey: textIn(previewKey),
  }
}

export const libraryAddress = '/brand/dam/files/workspace'
/** Where files are tidied up: the tab "details", "review" or "suggestions". */
export const reviewAddress = (tab: string): string => `/brand/dam/review?tab=${tab}`
export const fileAddress = (id: string): string => `${libraryAddress}?asset=${id}`
export const folderAddress = (id: string | null): string => (id ? `${libraryAddress}?folder=${id}` : libraryAddress)

export const fileStates = [
  { value: 'draft', label: text('common:status.draft', 'Draft'), tone: 'neutral' },
  { value: 'active', label: text('common:status.active', 'Active'), tone: 'green' },
  { value: 'outdated', label: text('files:state.outdated', 'Outdated'), tone: 'amber' },
  { value: 'obsolete', label: text('files:state.obsolete', 'Obsolete'), tone: 'red' },
  { value: 'archived', label: text('common:status.archived', 'Archived'), tone: 'neutral' },
] satisfies Choice[]

/** "JPG" of a file's name or kind; what a tile says below the name. */
export function formatOf({
  name,
  metadata,
  web_edit_url,
}: Pick<LibraryFile, 'name' | 'metadata' | 'web_edit_url'>): string {
  if (web_edit_url) return ''
  const ending = /\.(\w{1,5})$/.exec(name)?.[1]
  const kind = storedFile({ metadata })
    .mimeType?.split('/')[1]
    ?.replace(/\+.*|^x-/g, '')
  const format = (ending ?? kind ?? '').toUpperCase()
  return format === 'JPEG' ? 'JPG' : format.length <= 5 ? format : ''
}
