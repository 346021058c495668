import * as v from 'valibot'
import {
  downloadOldFile,
  readOldDesigns,
  readOldFiles,
  type OldDesign,
  type OldFile,
} from '~/backend/server/connections/glimmora'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { upload } from '~/backend/server/storage/upload'
import { importTables, type ImportKind } from '~/backend/functions/auth/oldWork/resumeImport'

type Import = { id: string; workspace_id: string; user_id: string; legacy_user_id: string; done: number }

/** Notes a row that was made, so that it can be taken back as long as nobody has changed it. */
async function note(sql: Sql, { workspace_id, user_id }: Import, relation: string, made: { id: string } | undefined) {
  if (!made) return
  await sql.query(
    `insert into internal.imported_rows select $1, $2, $3, id, updated_at from ${relation} where id = $4`,
    [workspace_id, user_id, relation, made.id],
  )
}

/** The folder of a name, made where it is missing. */
async function folderFor(sql: Sql, running: Import, name: string | null | undefined): Promise<string | null> {
  if (!name) return null
  const [known] = await sql.query<{ id: string }>(
    `select id from folders where workspace_id = $1 and name = $2 and parent_id is null and deleted_at is null
       and not is_restricted and not is_personal limit 1`,
    [running.workspace_id, name],
  )
  if (known) return known.id
  const [made] = await sql.query<{ id: string }>(
    'insert into folders (workspace_id, user_id, created_by, name) values ($1, $2, $2, $3) returning id',
    [running.workspace_id, running.user_id, name],
  )
  await note(sql, running, 'folders', made)
  return made?.id ?? null
}

async function addDesign(sql: Sql, running: Import, { id, name, folder, width, height, pages }: OldDesign) {
  const folder_id = await folderFor(sql, running, folder)
  const [made] = await sql.query<{ id: string }>(
    `insert into workspace_design_projects
       (workspace_id, created_by, name, project_type, legacy_design_id, folder_id, canvas_width, canvas_height, pages_json)
     select $1, $2, $3, 'design', $4, $5, $6, $7, $8
     where not exists (select from workspace_design_projects where workspace_id = $1 and legacy_design_id = $4)
     returning id`,
    [running.workspace_id, running.user_id, name, id, folder_id, width, height, { legacy_svg_pages: pages }],
  )
  await note(sql, running, 'workspace_design_projects', made)
}

/** Puts one thing into the workspace; undefined for what is gone over there. */
type Write = ((sql: Sql) => Promise<void>) | undefined

async function fetchFile({ backend }: JobCall, running: Import, old: OldFile): Promise<Write> {
  const { workspace_id, user_id } = running
  const name = `${workspace_id}/glimmora/${old.id.replaceAll(/[^\w-]/g, '_')}`
  const answer = await downloadOldFile(old)
  if (!answer) return undefined
  const file: RequestInit & { duplex: 'half' } = {
    method: 'POST',
    headers: { 'content-type': old.type },
    body: answer.body,
    duplex: 'half',
  }
  const place = { bucket: 'assets', name }
  await upload(new Request(backend.address, file), { place, caller: service, replace: true }, backend)
  return async (sql) => {
    const folder_id = await folderFor(sql, running, old.folder)
    const [made] = await sql.query<{ id: string }>(
      `insert into assets (workspace_id, created_by, user_id, name, type, folder_id, source_integration, source_id, metadata, size)
       select $1, $2, $2, $3, $4, $5, 'glimmora', $6, $7, (metadata ->> 'size')::int
       from storage.objects where bucket_id = 'assets' and name = $8
       on conflict do nothing returning id`,
      [workspace_id, user_id, old.name, old.type, folder_id, old.id, { storageKey: name }, name],
    )
    await note(sql, running, 'assets', made)
  }
}

type Batch = { total: number; fetches: (() => Promise<Write>)[] }

/** The next things of a person, each to be fetched when its turn comes. */
async function nextBatch(kind: ImportKind, running: Import, call: JobCall): Promise<Batch> {
  if (kind === 'files') {
    const { total, items } = await readOldFiles(running.legacy_user_id, running.done)
    return { total, fetches: items.map((item) => () => fetchFile(call, running, item)) }
  }
  const { total, items } = await readOldDesigns(running.legacy_user_id, running.done)
  return { total, fetches: items.map((item) => async () => (sql) => addDesign(sql, running, item)) }
}

const columns = {
  designs: { total: 'total_designs', done: 'coalesce(imported_count, 0) + coalesce(failed_count, 0)' },
  files: {
    total: 'total_assets',
    done: 'coalesce(imported_count, 0) + coalesce(failed_count, 0) + coalesce(skipped_count, 0)',
  },
}

/** Brings over what a person made at Glimmora, some at a time. Its row counts along, and the next run begins there. */
export default job(v.object({ kind: v.picklist(['designs', 'files']), id: v.string() }), async ({ kind, id }, call) => {
  const { asService, finish } = call
  const [table, { total: totalColumn, done }] = [importTables[kind], columns[kind]]
  const read = async () => {
    const query = `select *, ${done} as done from ${table} where id = $1 and status = 'running'`
    return (await asService((sql) => sql.query<Import>(query, [id])))[0]
  }
  try {
    for (let running = await read(); running; running = await read()) {
      const { total, fetches } = await nextBatch(kind, running, call)
      if (fetches.length === 0) break
      for (const fetch of fetches) {
        const write = await fetch()
        await asService(async (sql) => {
          await write?.(sql)
          const counter = write ? 'imported_count' : 'failed_count'
          await sql.query(
            `update ${table} set ${counter} = coalesce(${counter}, 0) + 1, ${totalColumn} = $2, last_batch_at = now() where id = $1`,
            [id, total],
          )
        })
      }
    }
    const end = `update ${table} set status = 'completed', completed_at = now() where id = $1 and status = 'running'`
    await finish((sql) => sql.query(end, [id]))
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    // Whoever it belongs to sees why, and goes on when they want.
    const end = `update ${table} set status = 'failed', error_message = $2 where id = $1`
    await finish((sql) => sql.query(end, [id, error.message]))
  }
})
