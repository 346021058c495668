import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { accountsOf, serviceOf, type NetworkAccount } from './social/networks'

const body = v.object({ workspace_id: v.pipe(v.string(), v.uuid()) })

const keep = `
  insert into social_accounts (workspace_id, created_by, platform, name, external_id)
  select $1, $2, r.platform, r.name, r.external_id from jsonb_populate_recordset(null::social_accounts, $3::jsonb) r
  on conflict (workspace_id, platform, external_id) do update set name = excluded.name`

/** Whoever took a page away from us there cannot be written to any more. */
const tidy = `
  delete from social_accounts where workspace_id = $1 and platform = any ($2)
    and (platform, external_id) not in (select platform, external_id from jsonb_populate_recordset(null::social_accounts, $3::jsonb))`

/** Reads anew to which pages and profiles the connected networks let us write. */
export default edgeFunction(async (call) => {
  const { workspace_id } = await readBody(call.request, body)
  const asked = `select from my_workspaces('marketing', 'contribute') id where id = $1`
  if ((await call.asCaller((sql) => sql.query(asked, [workspace_id]))).length === 0) {
    throw new FunctionProblem(403, 'You may not change the accounts of this workspace')
  }
  const found: NetworkAccount[] = []
  const read: string[] = []
  for (const service of new Set(Object.values(serviceOf))) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- two at most
      const connection = await connectionTo(call.backend, service, { workspaceId: workspace_id })
      // oxlint-disable-next-line no-await-in-loop -- two at most
      found.push(...(await accountsOf(connection, service)))
      read.push(service)
    } catch (error) {
      // One that is not connected has none.
      if (!(error instanceof ConnectionProblem && error.trouble === 'missing')) throw error
    }
  }
  const platforms = Object.keys(serviceOf).filter((platform) => read.includes(serviceOf[platform]!))
  await call.asService(async (sql) => {
    await sql.query(tidy, [workspace_id, platforms, JSON.stringify(found)])
    await sql.query(keep, [workspace_id, call.userId, JSON.stringify(found)])
  })
  return { total: found.length }
})
