import { createHash, randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import * as v from 'valibot'
import { bringDocument, makeDocumentFolder } from '~/backend/functions/files/drives/bringDocument'
import type { Drive } from '~/backend/functions/files/drives/drive'
import { filesBelow } from '~/backend/functions/files/drives/filesBelow'
import { ownDrive } from '~/backend/functions/files/drives/ownDrive'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { service } from '~/backend/server/database/database'
import { callFor } from '~/backend/server/functions/callFor'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { upload } from '~/backend/server/storage/upload'
import { toDriveFile, type DriveFile, type DriveType } from '~/packages/core/drives/driveFile'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'

type Run = {
  id: string
  user_id: string
  workspace_id: string
  provider: DriveType
  connection_id: string
  folders: { id: string; name: string; isFile?: boolean }[]
  folder_id: string | null
  is_for_knowledge: boolean
  document_folder_id: string | null
  status: string
}
type Found = DriveFile & { folder: string }
type Import = { run: Run; call: FunctionCall; drive: Drive }

const atOnce = 4
const mostFiles = 50_000

const makeFolder = `
  with found as (select id from folders where workspace_id = $1 and parent_id is not distinct from $2 and name = $3 and deleted_at is null limit 1),
    made as (insert into folders (workspace_id, user_id, parent_id, name) select $1, $4, $2, $3 where not exists (select from found) returning id)
  select id from found union all select id from made`

const placeOf = ({ is_for_knowledge: isForKnowledge, document_folder_id, folder_id }: Run) =>
  isForKnowledge ? document_folder_id : folder_id

/** Finds or makes the folders here in which the files will lie, by the ids of those on the drive. */
async function makeFolders({ run, call }: Import, found: Found[]): Promise<Map<string, string>> {
  const command = run.is_for_knowledge ? makeDocumentFolder : makeFolder
  const places = new Map<string, string>()
  const make = async (id: string, name: string, parent: string | null) => {
    const values = [run.workspace_id, parent, name.slice(0, 200) || 'Folder', run.user_id]
    const [folder] = await call.asCaller((sql) => sql.query<{ id: string }>(command, values))
    if (folder) places.set(id, folder.id)
  }
  for (const { id, name, isFile } of run.folders) if (!isFile) await make(id, name, placeOf(run))
  for (const { id, name, folder, isFolder } of found)
    if (isFolder) await make(id, name, places.get(folder) ?? placeOf(run))
  return places
}

async function store(
  call: FunctionCall,
  name: string,
  type: string,
  bytes: AsyncIterable<Uint8Array>,
  bucket = 'assets',
) {
  const hash = createHash('sha256')
  let size = 0
  async function* read() {
    for await (const piece of bytes) {
      hash.update(piece)
      size += piece.length
      yield piece
    }
  }
  const sent: RequestInit & { duplex: 'half' } = {
    method: 'POST',
    headers: { 'content-type': type, 'cache-control': 'max-age=31536000' },
    body: Readable.toWeb(Readable.from(read())) as ReadableStream,
    duplex: 'half',
  }
  const place = { bucket, name }
  await upload(new Request(call.backend.address, sent), { place, caller: service, replace: true }, call.backend)
  return { size, checksum: hash.digest('hex') }
}

async function storePicture({ call, drive, run }: Import, file: Found, assetId: string): Promise<string | undefined> {
  const picture = await drive.picture?.(file).catch(() => undefined)
  if (!picture) return undefined
  const key = `${run.workspace_id}/assets/${assetId}/${randomUUID().slice(0, 8)}-320.jpg`
  return store(call, key, 'image/jpeg', picture).then(
    () => key,
    () => undefined,
  )
}

const isHere = `select from assets where workspace_id = $1 and source_integration = $2 and source_id = $3`
/** The same content is kept once in a folder. */
const list = `
  insert into assets (id, workspace_id, user_id, folder_id, name, type, url, state, size, checksum, metadata, source_integration, source_id)
  select $1, $2, $3, $4::uuid, $5, $6, $7, 'active', $8::int, $9, $10, $11, $12
  where not exists (select from assets where workspace_id = $2 and folder_id is not distinct from $4::uuid and checksum = $9
    and size = $8::int and state <> 'deleted' and design_id is null)
  on conflict do nothing returning id`

async function importFile(run: Import, file: Found, folderId: string | null): Promise<void> {
  const { call, drive } = run
  const { id: jobId, user_id, workspace_id, provider, is_for_knowledge: isForKnowledge } = run.run
  if (isForKnowledge) {
    const place = { workspaceId: workspace_id, userId: user_id, folderId }
    return bringDocument(call, drive, file, place, (...sent) => store(call, ...sent, 'documents').then(() => undefined))
  }
  // A run that was cut short goes on where it was.
  const source = `${jobId} ${file.id}`
  const [known] = await call.asService((sql) => sql.query(isHere, [workspace_id, provider, source]))
  if (known) return
  const opened = await drive.open(file.id)
  const id = randomUUID()
  const storageKey = userAssetStorageKey(user_id, opened.name)
  const { size, checksum } = await store(call, storageKey, opened.mimeType, opened.content)
  const thumbKey = await storePicture(run, file, id)
  const metadata = JSON.stringify({ storageKey, mimeType: opened.mimeType, thumbKey })
  const url = `/storage/v1/object/assets/${storageKey}`
  const values = [
    id,
    workspace_id,
    user_id,
    folderId,
    opened.name,
    assetTypeOf(opened.mimeType),
    url,
    size,
    checksum,
    metadata,
  ]
  const [listed] = await call.asCaller((sql) => sql.query(list, [...values, provider, source]))
  if (listed) return
  const left = [storageKey, thumbKey].flatMap((name) => name ?? [])
  await call.asService((sql) =>
    sql.query(`delete from storage.objects where bucket_id = 'assets' and name = any ($1)`, [left]),
  )
}

const tell = `
  update drive_import_jobs set status = 'importing', current_file = $2, imported_files = $3, failed_files = $4
  where id = $1 and status <> 'cancelled' returning id`

/** Ends early once somebody has stopped it. */
async function importAll(run: Import, files: Found[], places: Map<string, string>): Promise<void> {
  const waiting = files.values()
  const failed: string[] = []
  let imported = 0
  let isWanted = true
  const work = async () => {
    for (const file of waiting) {
      if (!isWanted) return
      const values = [run.run.id, file.name, imported, JSON.stringify(failed.slice(0, 100))]
      const [told] = await run.call.asService((sql) => sql.query(tell, values))
      if (!told) isWanted = false
      else
        await importFile(run, file, places.get(file.folder) ?? placeOf(run.run)).then(
          () => imported++,
          (error: unknown) => {
            // Without the connection all others would fail, too.
            if (error instanceof ConnectionProblem && error.status === 409) {
              isWanted = false
              throw error
            }
            console.warn('[import]', file.name, error instanceof Error ? error.message : error)
            failed.push(file.name)
          },
        )
    }
  }
  await Promise.all(Array.from({ length: atOnce }, work))
  const values = [run.run.id, null, imported, JSON.stringify(failed.slice(0, 100))]
  await run.call.asService((sql) => sql.query(tell, values))
}

const found = 'select * from drive_import_jobs where id = $1'
const counted = 'update drive_import_jobs set total_files = $2, imported_folders = $3 where id = $1'
const ended = `update drive_import_jobs set status = $2, current_file = null, problem = $3 where id = $1 and status <> 'cancelled'`

async function bringOver(run: Run, jobCall: JobCall): Promise<void> {
  const call = callFor(run.user_id, jobCall)
  const { drive } = await ownDrive(call, run.provider, run.connection_id)
  const all: Found[] = []
  const chosenFiles = run.folders.filter(({ isFile }) => isFile)
  for (const { id } of chosenFiles) all.push({ ...toDriveFile(await drive.describe(id), run.provider), id, folder: '' })
  for (const { id, isFile } of run.folders) {
    if (isFile) continue
    for await (const page of filesBelow(drive, run.provider, id)) {
      all.push(...page)
      if (all.length > mostFiles) throw new FunctionProblem(413, 'These folders hold more than 50,000 files')
    }
  }
  const files = all.filter(({ isFolder }) => !isFolder)
  const folderCount = all.length - files.length + run.folders.length - chosenFiles.length
  const importing = { run, call, drive }
  await call.asService((sql) => sql.query(counted, [run.id, files.length, folderCount]))
  await importAll(importing, files, await makeFolders(importing, all))
}

/** Brings folders over from a drive, under the rights that the person has by now. */
export default job(v.object({ id: v.string() }), async ({ id }, jobCall) => {
  const [run] = await jobCall.asService((sql) => sql.query<Run>(found, [id]))
  if (!run || !['scanning', 'importing'].includes(run.status)) return
  const problem = await bringOver(run, jobCall).then(
    () => null,
    (error: unknown) => {
      if (error instanceof FunctionProblem) return error.message
      throw error
    },
  )
  await jobCall.finish((sql) => sql.query(ended, [id, problem ? 'failed' : 'completed', problem]))
})
