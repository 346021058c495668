import * as v from 'valibot'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

export type ImportKind = 'designs' | 'files'
export const importTables = { designs: 'legacy_design_imports', files: 'legacy_asset_imports' } as const

const wish = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  legacy_user_id: v.string(),
  mode: v.literal('retry'),
})

/** Lets an import of the caller go on where it stopped. The job does the work; its row says how far it is. */
export async function resumeImport({ request, userId, asCaller, asService }: FunctionCall, kind: ImportKind) {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, legacy_user_id } = await readBody(request, wish)
  const [own] = await asCaller((sql) =>
    sql.query<{ id: string }>(
      `select id from ${importTables[kind]}
       where user_id = auth.uid() and workspace_id = $1 and legacy_user_id = $2 and status is distinct from 'completed'
         and workspace_id in (select my_workspaces('create', 'contribute'))
       order by created_at desc limit 1`,
      [workspace_id, legacy_user_id],
    ),
  )
  if (!own) throw new FunctionProblem(404, 'There is no import to continue')
  await asService(async (sql) => {
    await sql.query(
      `update ${importTables[kind]} set status = 'running', error_message = null, started_at = coalesce(started_at, now())
       where id = $1`,
      [own.id],
    )
    await runLater(sql, 'import-old-work', { kind, id: own.id }, { key: own.id })
  })
  return { status: 'running' }
}
