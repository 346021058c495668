/*
 * Copies one file of a drive into the knowledge base. `bringDocument` opens the file, refuses
 * kinds that cannot be read there, writes a placeholder row and then hands the bytes to `store`
 * under a path made of the workspace and the document id. That id is derived from the person, the
 * workspace and the file, so a second run meets the same row and the same path.
 */
import { createHash } from 'node:crypto'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { isAcceptedSource, mostSourceBytes } from '~/packages/core/knowledge/acceptedSources'
import type { Drive } from './drive'

/** Finds or makes a folder of documents. */
export const makeDocumentFolder = `
  with found as (select id from document_folders where workspace_id = $1 and parent_folder_id is not distinct from $2 and lower(name) = lower($3)),
    made as (insert into document_folders (workspace_id, owner_id, parent_folder_id, name, color)
      select $1, $4, $2, $3, '#6366f1' where not exists (select from found) returning id)
  select id from found union all select id from made`

/**
 * Selecting from `workspaces` means that an unknown workspace inserts nothing and raises no error.
 * Visibility is 'all' only if the setting reads 'true'; a missing setting gives 'internal'.
 */
const list = `
  insert into rag_indexed_documents (id, workspace_id, folder_id, entity_type, entity_id, status, metadata)
  select $1::uuid, w.id, $3::uuid, 'file', $1, 'placeholder', $4::jsonb || jsonb_build_object('visibility',
    case when w.settings -> 'kb_setup' ->> 'isForCustomers' = 'true' then 'all' else 'internal' end)
  from workspaces w where w.id = $2 on conflict do nothing`

/** The same file of a drive stays the same document, which gets its new content. */
function documentId(...parts: string[]): string {
  // The digits are cut to the 8-4-4-4-12 shape of a UUID. Digits 12 and 16 of the hash are
  // skipped, and a fixed 4 and a fixed a stand there as version and variant.
  const hash = createHash('sha256').update(parts.join(' ')).digest('hex')
  return `${hash.slice(0, 8)}-${hash.slice(8, 12)}-4${hash.slice(13, 16)}-a${hash.slice(17, 20)}-${hash.slice(20, 32)}`
}

type Place = { workspaceId: string; userId: string; folderId: string | null }
type Store = (name: string, type: string, bytes: AsyncIterable<Uint8Array>) => Promise<unknown>

/** Brings a file of a drive into the knowledge base, where it is read at once. */
export async function bringDocument(
  { asCaller }: Pick<FunctionCall, 'asCaller'>,
  drive: Drive,
  file: DriveFile,
  { workspaceId, userId, folderId }: Place,
  store: Store,
): Promise<void> {
  if ((file.size ?? 0) > mostSourceBytes) throw new Error('The file is too large for the knowledge base')
  const { name, mimeType, content, close } = await drive.open(file.id)
  if (!isAcceptedSource(name, mimeType)) {
    close?.()
    throw new Error('The knowledge base cannot read files of this kind')
  }
  const id = documentId(workspaceId, userId, file.providerType, file.id)
  const metadata = JSON.stringify({ title: name, mime_type: mimeType, size: file.size })
  await asCaller((sql) => sql.query(list, [id, workspaceId, folderId, metadata]))
  await store(`${workspaceId}/${id}`, mimeType, content)
}
