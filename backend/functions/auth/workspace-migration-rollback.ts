import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { running } from './oldWork/moves'

const wish = v.object({ migrationId: v.pipe(v.string(), v.uuid()) })

type Undone = { deleted: Record<string, number>; files: string[] }

/** Takes back what came with an old workspace and nobody has touched since. Everything goes in one transaction. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { migrationId } = await readBody(request, wish)
  const [own] = await asCaller((sql) =>
    sql.query<{ workspace_id: string }>(
      `select workspace_id from workspace_migration_requests
       where id = $1 and user_id = auth.uid() and workspace_id in (select my_workspaces('create', 'contribute'))`,
      [migrationId],
    ),
  )
  if (!own) throw new FunctionProblem(404, 'There is nothing to take back')
  return asService(async (sql) => {
    // A batch that is being stored comes first.
    const [move] = await sql.query<{ status: string }>(
      'select status from workspace_migration_requests where id = $1 for update',
      [migrationId],
    )
    if (running.includes(move?.status ?? '')) {
      throw new FunctionProblem(409, 'The workspace is still being moved. Take it back once it is done')
    }
    const [row] = await sql.query<{ undone: Undone }>('select internal.undo_import($1, $2) as undone', [
      own.workspace_id,
      userId,
    ])
    await sql.query(
      `update workspace_migration_requests set status = 'cancelled', error_message = null where id = $1`,
      [migrationId],
    )
    const { deleted, files } = row!.undone
    if (files.length > 0) await runLater(sql, 'remove-files', { bucket: 'assets', names: files })
    return { deleted }
  })
})
