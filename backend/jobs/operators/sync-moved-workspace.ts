import * as v from 'valibot'
import { addNewFolder, fetchFile, type Receiver, type Winner } from '~/backend/functions/auth/oldWork/putInPlace'
import { readWorkspaceFiles, readWorkspaceFolders } from '~/backend/server/connections/glimmora'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

type Schedule = Receiver & { legacy_workspace_id: string; phases: string[]; conflict_policy: Winner }

/** Nothing for a workspace that was taken back or deleted since. */
const schedule = `
  select s.workspace_id, r.user_id, r.legacy_workspace_id, s.phases, s.conflict_policy
  from migration_sync_schedules s
  join workspaces w on w.id = s.workspace_id and w.deleted_at is null
  join workspace_migration_requests r on r.workspace_id = s.workspace_id and r.status = 'completed' and r.legacy_workspace_id is not null
  where s.workspace_id = $1 and s.enabled order by r.completed_at desc nulls last limit 1`

async function bringFolders({ asService }: JobCall, wanted: Schedule) {
  for (let from = 0; ;) {
    const { items } = await readWorkspaceFolders(wanted.legacy_workspace_id, from)
    if (items.length === 0) return
    await asService(async (sql) => {
      for (const names of items) await addNewFolder(sql, wanted, names)
    })
    from += items.length
  }
}

async function bringFiles(call: JobCall, wanted: Schedule) {
  for (let from = 0; ;) {
    const { items } = await readWorkspaceFiles(wanted.legacy_workspace_id, from)
    if (items.length === 0) return
    for (const file of items) {
      const write = await fetchFile(call, wanted, file, wanted.conflict_policy)
      if (write) await call.asService(write)
    }
    from += items.length
  }
}

/** Brings what is new or has changed at the old platform since into a workspace that came over. */
export default job(v.object({ workspace_id: v.string() }), async ({ workspace_id }, call) => {
  const [wanted] = await call.asService((sql) => sql.query<Schedule>(schedule, [workspace_id]))
  if (!wanted) return
  const end = (problem: string | null) =>
    call.finish((sql) =>
      sql.query('update migration_sync_schedules set last_run_at = now(), last_error = $2 where workspace_id = $1', [
        workspace_id,
        problem,
      ]),
    )
  try {
    if (wanted.phases.includes('folders')) await bringFolders(call, wanted)
    if (wanted.phases.includes('files')) await bringFiles(call, wanted)
    await end(null)
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    await end(error.message)
  }
})
