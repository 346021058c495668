import * as v from 'valibot'
import { running } from '~/backend/functions/auth/oldWork/moves'
import { fetchFile, folderFor, type Receiver } from '~/backend/functions/auth/oldWork/putInPlace'
import { makeWorkspace } from '~/backend/functions/auth/onboarding/newWorkspace'
import { readWorkspaceFiles, readWorkspaceFolders } from '~/backend/server/connections/glimmora'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { checkProtectedWorkspaceName } from '~/packages/core/hosts/protectedNames'

type Move = Receiver & {
  id: string
  legacy_workspace_id: string
  name: string | null
  created_folders: number
  imported_assets: number
  failed_assets: number
}

/** Locks the move, so that nobody takes it back while a batch is stored. */
async function readMove(sql: Sql, id: string): Promise<Move | undefined> {
  const [move] = await sql.query<Move>(
    `select id, user_id, workspace_id, legacy_workspace_id, name, (1000 * extract(epoch from requested_at))::bigint::text as mark, coalesce(created_folders, 0) as created_folders,
       coalesce(imported_assets, 0) as imported_assets, coalesce(failed_assets, 0) as failed_assets
     from workspace_migration_requests where id = $1 and status = any ($2) for update`,
    [id, running],
  )
  return move
}

/** A workspace of the same name that the person has here already stays apart from this one. */
async function freeName(sql: Sql, { user_id, name }: Move): Promise<string> {
  const wanted = (name ?? '').trim().slice(0, 70) || 'Glimmora'
  const called = checkProtectedWorkspaceName(wanted).reason === 'platform' ? `${wanted} workspace` : wanted
  // Of two that come at once with one name each gets its own workspace.
  await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`provision ${user_id}`])
  const rows = await sql.query<{ name: string }>(
    `select lower(w.name) as name from workspaces w join memberships m on m.workspace_id = w.id
     where m.user_id = $1 and w.deleted_at is null`,
    [user_id],
  )
  const taken = new Set(rows.map((row) => row.name))
  let free = called
  for (let number = 2; taken.has(free.toLowerCase()); number++) free = `${called} ${number}`
  return free
}

/** The workspace that is filled: the one from the last time, as long as it is there and the person belongs to it. */
async function prepareWorkspace(sql: Sql, id: string): Promise<void> {
  const move = await readMove(sql, id)
  if (!move) return
  const [before] = await sql.query(
    `select from memberships m join workspaces w on w.id = m.workspace_id
     where m.workspace_id = $1 and m.user_id = $2 and is_live(m) and w.deleted_at is null`,
    [move.workspace_id, move.user_id],
  )
  if (!before) {
    const made = await makeWorkspace(sql, move.user_id, { name: await freeName(sql, move), brand: 'glimmora' })
    await sql.query(`update workspaces set migrated_from_glimmora = 'true' where id = $1`, [made])
    await sql.query(
      `update workspace_migration_requests set workspace_id = $2, created_folders = 0, imported_assets = 0, failed_assets = 0,
         failed_names = null where id = $1`,
      [id, made],
    )
  }
  await sql.query(
    `update workspace_migration_requests set status = 'in_progress', phase = coalesce(phase, 'folders'), started_at = coalesce(started_at, now()),
       last_progress_at = now() where id = $1`,
    [id],
  )
}

/** Makes the next folders. False once there are no more, or the move has ended. */
async function moveFolders({ asService }: JobCall, id: string): Promise<boolean> {
  const move = await asService((sql) => readMove(sql, id))
  if (!move) return false
  const { total, items } = await readWorkspaceFolders(move.legacy_workspace_id, move.created_folders)
  if (items.length === 0) return false
  return asService(async (sql) => {
    const current = await readMove(sql, id)
    if (!current) return false
    for (const names of items) await folderFor(sql, current, names)
    await sql.query(
      `update workspace_migration_requests set created_folders = $2, total_folders = $3, last_progress_at = now() where id = $1`,
      [id, move.created_folders + items.length, total],
    )
    return true
  })
}

/** The same for files. Their bytes are here before the batch is stored as a whole, with its position. */
async function moveFiles(call: JobCall, id: string): Promise<boolean> {
  const { asService } = call
  const move = await asService((sql) => readMove(sql, id))
  if (!move) return false
  const from = move.imported_assets + move.failed_assets
  const { total, items } = await readWorkspaceFiles(move.legacy_workspace_id, from)
  if (items.length === 0) return false
  const fetched = await Promise.allSettled(items.map((file) => fetchFile(call, move, file)))
  const writes = fetched.map((end) => {
    if (end.status === 'rejected') throw end.reason
    return end.value
  })
  const lost = items.filter((_, index) => !writes[index]).map(({ name }) => name)
  return asService(async (sql) => {
    if (!(await readMove(sql, id))) return false
    for (const write of writes) await write?.(sql)
    await sql.query(
      `update workspace_migration_requests set phase = 'files', current_asset_class = $2, total_assets = $3, last_progress_at = now(),
         imported_assets = $4, failed_assets = $5, failed_names = (coalesce(failed_names, '{}') || $6::text[])[:100] where id = $1`,
      [
        id,
        items.at(-1)!.type.split('/')[0],
        total,
        move.imported_assets + items.length - lost.length,
        move.failed_assets + lost.length,
        lost,
      ],
    )
    return true
  })
}

/** The person hears of it where they work, and the news lead into the workspace. */
const complete = `
  with done as (
    update workspace_migration_requests set status = 'completed', phase = null, completed_at = now()
    where id = $1 and status = 'in_progress' returning *)
  insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
  select d.user_id, d.workspace_id, 'workspace_migration_completed', format('%s has arrived', w.name),
    case when d.failed_assets > 0 then format('%s files came along, %s could not be read', d.imported_assets, d.failed_assets)
      else format('%s files came along', d.imported_assets) end, '/home', format('move %s %s', d.id, d.requested_at)
  from done d join workspaces w on w.id = d.workspace_id on conflict do nothing`

/** Brings a workspace over from Glimmora: first its folders, then its files. After a crash it goes on behind the last whole batch. */
export default job(v.object({ id: v.string() }), async ({ id }, call) => {
  try {
    await call.asService((sql) => prepareWorkspace(sql, id))
    while (await moveFolders(call, id));
    while (await moveFiles(call, id));
    await call.finish((sql) => sql.query(complete, [id]))
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    // Whoever it belongs to sees why, and goes on when they want.
    const end = `update workspace_migration_requests set status = 'failed', error_message = $2 where id = $1`
    await call.finish((sql) => sql.query(end, [id, error.message]))
  }
})
