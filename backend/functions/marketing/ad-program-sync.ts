import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keepStatus, requireProgram } from './ads/programs/publishProgram'
import { syncAccount } from './ads/syncAccount'

const uuid = v.pipe(v.string(), v.uuid())
const body = v.object({ workspace_id: uuid, program_id: uuid })

const readAccounts = `
  select distinct a.id from hub_ad_program_platforms p join hub_ad_platform_accounts a
    on a.workspace_id = p.workspace_id and a.platform = p.platform and a.account_id = p.account_id
  where p.program_id = $1 and p.external_campaign_id is not null and p.status <> 'publishing'`

/** Asks the networks of a program how its campaigns stand, and brings here what was changed there. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'No auth session')
  const { program_id: id } = await readBody(call.request, body)
  await requireProgram(call, id)
  const accounts = await call.asService((sql) => sql.query<{ id: string }>(readAccounts, [id]))
  const results = await Promise.allSettled(accounts.map((account) => syncAccount(call.backend, account.id)))
  await call.asService((sql) => sql.query(keepStatus, [id]))
  // The others were read all the same.
  const failed = results.find((one) => one.status === 'rejected')
  if (failed) throw failed.reason
  return { success: true }
})
