import { downloadOldFile, type OldDesign, type OldFile } from '~/backend/server/connections/glimmora'
import { service, type Sql } from '~/backend/server/database/database'
import type { JobCall } from '~/backend/server/jobs/job'
import { StorageProblem } from '~/backend/server/storage/storageProblem'
import { upload } from '~/backend/server/storage/upload'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { isShownImage } from '~/packages/core/files/isShownImage'

/** The workspace that gets the old work, and whose work it is. */
export type Receiver = {
  workspace_id: string
  user_id: string
  /** Sets its files apart from those of the same name that were taken back and are still being removed. */
  mark?: string
}

/** Notes a row that was made, so that it can be taken back as long as nobody has changed it. */
async function note(
  sql: Sql,
  { workspace_id, user_id }: Receiver,
  relation: string,
  made: { id: string } | undefined,
  source: { id?: string; changedAt?: string | null } = {},
) {
  if (!made) return
  await sql.query(
    `insert into internal.imported_rows (workspace_id, user_id, relation, row_id, updated_at, source_id, source_changed_at)
     select $1, $2, $3, id, updated_at, $5, $6 from ${relation} where id = $4
     on conflict (relation, row_id) do update set updated_at = excluded.updated_at, source_changed_at = excluded.source_changed_at`,
    [workspace_id, user_id, relation, made.id, source.id ?? null, source.changedAt ?? null],
  )
}

/** Folders have no id over there. */
const folderSource = (names: string[]) => `/${names.join('/')}`

async function folderIn(sql: Sql, receiver: Receiver, parent: string | null, names: string[]): Promise<string | null> {
  const name = names.at(-1)
  const [known] = await sql.query<{ id: string }>(
    `select id from folders where workspace_id = $1 and name = $2 and parent_id is not distinct from $3::uuid
       and deleted_at is null and not is_restricted and not is_personal limit 1`,
    [receiver.workspace_id, name, parent],
  )
  if (known) return known.id
  const [made] = await sql.query<{ id: string }>(
    `insert into folders (workspace_id, user_id, created_by, name, parent_id) values ($1, $2, $2, $3, $4::uuid) returning id`,
    [receiver.workspace_id, receiver.user_id, name, parent],
  )
  await note(sql, receiver, 'folders', made, { id: folderSource(names) })
  return made?.id ?? null
}

/** The folder of a name, or of the names from the top down to it, made where it is missing. */
export async function folderFor(sql: Sql, receiver: Receiver, folder: OldFile['folder']): Promise<string | null> {
  let place: string | null = null
  const names = [folder ?? []].flat()
  for (const depth of names.keys()) place = await folderIn(sql, receiver, place, names.slice(0, depth + 1))
  return place
}

/** Makes a folder that has not come over yet. Whoever renames or deletes one here does not get it again. */
export async function addNewFolder(sql: Sql, receiver: Receiver, names: string[]): Promise<void> {
  const [before] = await sql.query(
    'select from internal.imported_rows where workspace_id = $1 and source_id = $2 limit 1',
    [receiver.workspace_id, folderSource(names)],
  )
  if (!before) await folderFor(sql, receiver, names)
}

export async function addDesign(sql: Sql, receiver: Receiver, design: OldDesign) {
  const { id, name, folder, width, height, pages } = design
  const folder_id = await folderFor(sql, receiver, folder)
  const [made] = await sql.query<{ id: string }>(
    `insert into workspace_design_projects
       (workspace_id, created_by, name, project_type, legacy_design_id, folder_id, canvas_width, canvas_height, pages_json)
     select $1, $2, $3, 'design', $4, $5, $6, $7, $8
     where not exists (select from workspace_design_projects where workspace_id = $1 and legacy_design_id = $4)
     returning id`,
    [receiver.workspace_id, receiver.user_id, name, id, folder_id, width, height, { legacy_svg_pages: pages }],
  )
  await note(sql, receiver, 'workspace_design_projects', made)
}

/** Puts one thing into the workspace; undefined for what is gone over there, or is too large. */
export type Write = ((sql: Sql) => Promise<void>) | undefined

/** What happens to a file that was changed here and over there: ours stays, theirs takes its place, or the later change counts. */
export type Winner = 'here_wins' | 'source_wins' | 'newest_wins'

/**
 * Whether a file that is here gives way to the one over there: only once that has changed since, and where it was changed here as well as the
 * winner says. What somebody has deleted here stays away, and so does what could not come before, until it changes.
 */
const known = `
  select case when $4::text is null or a.state = 'deleted' or $3::timestamptz is null then false
    when $3 <= coalesce(i.source_changed_at, i.updated_at, a.created_at) then false
    when i.updated_at = a.updated_at or $4 = 'source_wins' then true
    else $4 = 'newest_wins' and $3 > a.updated_at end as gives_way
  from assets a left join internal.imported_rows i on i.relation = 'assets' and i.row_id = a.id
  where a.workspace_id = $1 and a.source_integration = 'glimmora' and a.source_id = $2
  union all select false from internal.imported_rows i
  where $4 is not null and i.workspace_id = $1 and i.source_id = $2 and not exists (
    select from assets a where a.workspace_id = $1 and a.source_integration = 'glimmora' and a.source_id = $2)
  union all select false from internal.left_out_files l
  where $4 is not null and l.workspace_id = $1 and l.source_id = $2 and l.changed_at is not distinct from $3
  order by gives_way limit 1`

const noteLeftOut = `
  insert into internal.left_out_files (workspace_id, source_id, changed_at) values ($1, $2, $3)
  on conflict (workspace_id, source_id) do update set changed_at = excluded.changed_at`

const store = `
  insert into assets (workspace_id, created_by, user_id, name, type, folder_id, source_integration, source_id, url, size, metadata)
  select $1, $2, $2, $3, $4, $5, 'glimmora', $6, '/storage/v1/object/assets/' || $8, (o.metadata ->> 'size')::int,
    $7::jsonb || case when $10::boolean and (o.metadata ->> 'size')::int < 1000000 then jsonb_build_object('thumbKey', $8::text) else '{}' end
  from storage.objects o where o.bucket_id = 'assets' and o.name = $8
  on conflict (workspace_id, source_integration, source_id) do update set name = excluded.name, type = excluded.type, url = excluded.url,
    size = excluded.size, metadata = excluded.metadata, checksum = null where $9::boolean
  returning id`

/**
 * Stores the bytes of an old file, and gives back what makes it a file of the workspace. Without a winner one that is here stays as it is.
 */
export async function fetchFile(
  { backend, asService }: Pick<JobCall, 'backend' | 'asService'>,
  receiver: Receiver,
  old: OldFile,
  winner?: Winner,
): Promise<Write> {
  const { workspace_id, user_id, mark } = receiver
  const changed = Date.parse(old.changed_at ?? '')
  const changedAt = Number.isNaN(changed) ? null : new Date(changed).toISOString()
  const [here] = await asService((sql) =>
    sql.query<{ gives_way: boolean }>(known, [workspace_id, old.id, changedAt, winner ?? null]),
  )
  if (here?.gives_way === false) return async () => {}
  const leaveOut = async () => {
    await asService((sql) => sql.query(noteLeftOut, [workspace_id, old.id, changedAt]))
    return undefined
  }
  const answer = await downloadOldFile(old)
  if (!answer) return leaveOut()
  // What a file held before stays among its versions.
  const ending = here ? changed : mark
  const name = `${workspace_id}/glimmora/${old.id.replaceAll(/[^\w-]/g, '_')}${ending ? `-${ending}` : ''}`
  const file: RequestInit & { duplex: 'half' } = {
    method: 'POST',
    headers: { 'content-type': old.type },
    body: answer.body,
    duplex: 'half',
  }
  const place = { bucket: 'assets', name }
  try {
    await upload(new Request(backend.address, file), { place, caller: service, replace: true }, backend)
  } catch (error) {
    // One file that nobody could store holds up no other.
    if (error instanceof StorageProblem && [413, 415].includes(error.statusCode)) return leaveOut()
    throw error
  }
  return async (sql) => {
    // One that is here stays where it is.
    const folder_id = here ? null : await folderFor(sql, receiver, old.folder)
    const [made] = await sql.query<{ id: string }>(store, [
      workspace_id,
      user_id,
      old.name,
      assetTypeOf(old.type),
      folder_id,
      old.id,
      { storageKey: name, mimeType: old.type },
      name,
      here !== undefined,
      // A small picture also stands for itself in lists, where others wait for somebody to have theirs made.
      isShownImage(old.type),
    ])
    await note(sql, receiver, 'assets', made, { id: old.id, changedAt })
  }
}
