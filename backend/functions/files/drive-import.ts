import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { filesBelow } from './drives/filesBelow'
import { ownDrive } from './drives/ownDrive'

const uuid = v.pipe(v.string(), v.uuid())
const id = v.pipe(v.string(), v.nonEmpty(), v.maxLength(2000))
const provider = v.picklist(['google-drive', 'dropbox', 'onedrive'])
const wish = v.variant('action', [
  v.object({ action: v.literal('folder-stats'), provider, connectionId: uuid, folderId: id }),
  v.object({
    action: v.literal('start'),
    /** The same for a request that is sent again. */
    jobId: uuid,
    provider,
    connectionId: uuid,
    folders: v.pipe(
      // Files that are too large for the browser come the same way.
      v.array(v.object({ id, name: v.pipe(v.string(), v.maxLength(400)), isFile: v.optional(v.boolean()) })),
      v.nonEmpty(),
      v.maxLength(50),
    ),
    targetFolderId: v.nullable(uuid),
    /** Into this folder of documents, or with null beside them, in place of the library. */
    documentFolderId: v.optional(v.nullable(uuid)),
  }),
  v.object({ action: v.literal('cancel'), jobId: uuid }),
])

const begin = `
  with begun as (
    insert into drive_import_jobs (id, user_id, workspace_id, provider, connection_id, folders, folder_id, is_for_knowledge, document_folder_id)
    values ($1, $2, $3, $4, $5, $6, $7, $9, $10) on conflict (id) do nothing returning *)
  insert into background_jobs (id, user_id, workspace_id, kind, title, subtitle, href)
  select id, user_id, workspace_id, 'drive_import', $8, 'Looking through the folders', href_of_import(begun::drive_import_jobs) from begun returning id`

const mayAddFiles = `
  select where $1 in (select my_workspaces('assets', 'contribute'))
    and ($2::uuid is null or exists (select from folders where id = $2 and workspace_id = $1 and deleted_at is null))`
const mayAddDocuments = `
  select where $1 in (select my_workspaces('knowledge', 'contribute')) and ($2::uuid is null or exists (
    select from document_folders where id = $2 and workspace_id = $1 and id not in (select my_closed_folders('edit'))))`

const end = `update drive_import_jobs set status = 'cancelled', current_file = null
  where id = $1 and user_id = $2 and status in ('scanning', 'importing')`

/** How many files a folder holds, as far as anybody waits for it. */
async function statsOf(files: AsyncIterable<DriveFile[]>) {
  const stats = { fileCount: 0, totalSize: 0, folderCount: 0, isWhole: true }
  for await (const page of files) {
    for (const { isFolder, size } of page) {
      if (isFolder) stats.folderCount++
      else stats.fileCount++
      stats.totalSize += size ?? 0
    }
    if (stats.fileCount > 5000) return { ...stats, isWhole: false }
  }
  return stats
}

/** Brings whole folders and large files over from the caller's drive. How far that is stands in `drive_import_jobs`. */
export default edgeFunction(async (call) => {
  const { request, userId, asCaller, asService } = call
  const sent = await readBody(request, wish)
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (sent.action === 'cancel') {
    await asService((sql) => sql.query(end, [sent.jobId, userId]))
    return { cancelled: true }
  }
  const { drive, workspaceId } = await ownDrive(call, sent.provider, sent.connectionId)
  if (sent.action === 'folder-stats') return statsOf(filesBelow(drive, sent.provider, sent.folderId))

  const { jobId, folders, targetFolderId, documentFolderId, connectionId } = sent
  const isForKnowledge = documentFolderId !== undefined
  const [place] = await asCaller((sql) =>
    isForKnowledge
      ? sql.query(mayAddDocuments, [workspaceId, documentFolderId])
      : sql.query(mayAddFiles, [workspaceId, targetFolderId]),
  )
  if (!place) throw new FunctionProblem(403, 'You may not add files here')
  const title = folders
    .map(({ name }) => name)
    .join(', ')
    .slice(0, 200)
  const values = [
    jobId,
    userId,
    workspaceId,
    sent.provider,
    connectionId,
    JSON.stringify(folders),
    isForKnowledge ? null : targetFolderId,
    title,
    isForKnowledge,
    documentFolderId ?? null,
  ]
  await asService(async (sql) => {
    const [begun] = await sql.query(begin, values)
    if (begun) await runLater(sql, 'import-drive-folders', { id: jobId })
  })
  return { jobId }
})
