import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { requireBookkeeper } from './bank/requireBookkeeper'

const wish = v.object({
  action: v.literal('start'),
  workspace_id: v.pipe(v.string(), v.uuid()),
  entities: v.array(v.picklist(['bank_accounts', 'bank_transactions'])),
  options: v.optional(v.object({})),
})

const begin = `
  insert into background_jobs (user_id, workspace_id, kind, title, subtitle, progress, href)
  values ($1, $2, 'import', 'Xero', 'Bank accounts and their lines', 0, '/finance/bank') returning id`

/** Brings the bank accounts over that the workspace has at Xero, while the person does something else. */
export default edgeFunction(async (call) => {
  const { workspace_id } = await readBody(call.request, wish)
  const userId = await requireBookkeeper(call, workspace_id)
  // Says at once where there is no connection.
  await connectionTo(call.backend, 'xero', { workspaceId: workspace_id })
  return call.asService(async (sql) => {
    const [begun] = await sql.query<{ id: string }>(begin, [userId, workspace_id])
    await runLater(sql, 'sync-xero-bank', { id: begun!.id, workspace_id })
    return { id: begun!.id }
  })
})
