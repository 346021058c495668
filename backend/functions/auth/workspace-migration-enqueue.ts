import * as v from 'valibot'
import { readOldWorkspaces, type OldWorkspace } from '~/backend/server/connections/glimmora'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { confirmedAddress, movesOf, running } from './oldWork/moves'

const wish = v.object({ legacyWorkspaceId: v.pipe(v.string(), v.minLength(1), v.maxLength(200)) })

type Wanted = { userId: string; email: string; old: OldWorkspace }

/** A move that failed goes on where it stopped; one that was taken back begins anew. */
async function begin(sql: Sql, { userId, email, old }: Wanted): Promise<string> {
  // The second press waits for the first.
  await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`move ${userId} ${old.id}`])
  const before = (await movesOf(sql, userId)).find((move) => move.legacy_workspace_id === old.id)
  if (before && (running.includes(before.status) || before.status === 'completed')) return before.id
  const about = [userId, old.id, old.name, email, old.plan ?? null, old.is_paid ?? false]
  const [row] = before
    ? [before]
    : await sql.query<{ id: string }>(
        `insert into workspace_migration_requests (user_id, legacy_workspace_id, status) values ($1, $2, 'none') returning id`,
        [userId, old.id],
      )
  await sql.query(
    `update workspace_migration_requests set name = $3, legacy_email = $4, legacy_plan = $5, legacy_is_paid = $6,
       total_folders = $8, total_assets = $9, requested_at = now(), completed_at = null, error_message = null, status = 'pending',
       phase = case when status = 'failed' then phase end, started_at = case when status = 'failed' then started_at end,
       created_folders = case when status = 'failed' then created_folders else 0 end,
       imported_assets = case when status = 'failed' then imported_assets else 0 end,
       failed_assets = case when status = 'failed' then failed_assets else 0 end,
       failed_names = case when status = 'failed' then failed_names end
     where id = $7 and user_id = $1 and legacy_workspace_id = $2`,
    [...about, row!.id, old.folders, old.files],
  )
  await runLater(sql, 'move-workspace', { id: row!.id }, { key: row!.id })
  return row!.id
}

/** Has an old workspace of the caller brought over. However often it is asked for, it is one move. */
export default edgeFunction(async (call) => {
  const { legacyWorkspaceId } = await readBody(call.request, wish)
  const email = await confirmedAddress(call)
  const userId = call.userId!
  const known = await call.asService((sql) => movesOf(sql, userId))
  const current = known.find((move) => move.legacy_workspace_id === legacyWorkspaceId)
  if (current && running.includes(current.status)) return { migrationId: current.id }
  const there = email ? await readOldWorkspaces(email) : []
  const old = there.find(({ id }) => id === legacyWorkspaceId)
  if (!old) throw new FunctionProblem(404, 'This workspace is no longer at Glimmora')
  return { migrationId: await call.asService((sql) => begin(sql, { userId, email: email!, old })) }
})
