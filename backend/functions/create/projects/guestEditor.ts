import { service } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { addedFiles } from './designFiles'

/**
 * Whether the caller edits a design that was shared with them, without a right to the other designs of its workspace.
 * They change its pages, and nothing else about it.
 */
export async function isGuestEditor({ asCaller }: FunctionCall, projectId: string): Promise<boolean> {
  const found = await asCaller((sql) =>
    sql.query(
      `select from my_edited_projects() id
       where id = $1 and id not in (select protected_documents()) and project_workspace(id) not in (select my_workspaces('create', 'contribute'))`,
      [projectId],
    ),
  )
  return found.length > 0
}

/** The call with the rights of the backend, for changes that a guest was found to be allowed. */
export const asBackend = (call: FunctionCall): FunctionCall => ({ ...call, asCaller: call.asService, caller: service })

type AddedFile = { name: string; size: number | null; type: string | null }

/**
 * What a guest puts into a design is shown to everybody who opens it: it has to be theirs to show. Their own pictures become
 * files of the workspace, as those of its members do.
 */
export async function takeGuestFiles(call: FunctionCall, designId: string, contentKey: string): Promise<void> {
  const added = await addedFiles(call, designId, contentKey)
  if (added.length === 0) return
  const files = await call.asCaller((sql) =>
    sql.query<AddedFile & { is_own: boolean }>(
      `select name, owner_id = auth.uid()::text as is_own, (metadata ->> 'size')::int as size, metadata ->> 'mimetype' as type
       from storage.objects where bucket_id = 'assets' and name = any ($1)`,
      [added],
    ),
  )
  const stored = new Set(files.map(({ name }) => name))
  // Films are saved while their files are still on the way. Nobody else can store anything under these names.
  const coming = added.filter((name) => !stored.has(name) && name.startsWith(`${call.userId}/`))
  if (files.length + coming.length < added.length)
    throw new FunctionProblem(403, 'The design uses files that are not yours')
  const own = [...files.filter((file) => file.is_own), ...coming.map((name) => ({ name, size: null, type: null }))]
  await listFiles(call, designId, own)
}

/** What a guest writes together with others shows their pictures at once, and one of the others may save it. */
export async function takeSentFiles(call: FunctionCall, designId: string, sent: Uint8Array[]): Promise<void> {
  const folder = `${call.userId}/`
  const changes = sent.map((change) => Buffer.from(change))
  const names = (name: string) => changes.some((change) => change.includes(name))
  if (!names(folder) || !(await isGuestEditor(call, designId))) return
  const files = await call.asService((sql) =>
    sql.query<AddedFile>(
      `select name, (metadata ->> 'size')::int as size, metadata ->> 'mimetype' as type
       from storage.objects where bucket_id = 'assets' and starts_with(name, $1) and owner_id = $2::text`,
      [folder, call.userId],
    ),
  )
  const shown = files.filter(({ name }) => names(name))
  if (shown.length > 0) await listFiles(call, designId, shown)
}

/** Once for each file, however often it is sent. */
async function listFiles(call: FunctionCall, designId: string, files: AddedFile[]): Promise<void> {
  await call.asService((sql) =>
    sql.query(
      `insert into assets (workspace_id, user_id, created_by, design_id, name, url, type, size, metadata)
       select d.workspace_id, $2, $2, d.id, regexp_replace(f.name, '^.*/', ''), '/storage/v1/object/assets/' || f.name,
         coalesce(substring(f.type from '^(image|video)/'), 'other'), f.size,
         jsonb_build_object('storageKey', f.name, 'mimeType', f.type)
       from studio_projects d cross join jsonb_to_recordset($3::jsonb) f (name text, type text, size int)
       where d.id = $1 and not exists (
         select from assets a where a.workspace_id = d.workspace_id and a.metadata ->> 'storageKey' = f.name)`,
      [designId, call.userId, JSON.stringify(files)],
    ),
  )
}
