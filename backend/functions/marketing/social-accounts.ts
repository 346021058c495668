import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { giveUp, type WaitingPost } from './social/giveUp'
import { accountsOf, serviceOf, type NetworkAccount } from './social/networks'

const body = v.object({ workspace_id: v.pipe(v.string(), v.uuid()) })

type Found = [workspaceId: string, platforms: string[], found: string]
const listed = `(platform, external_id) in (select platform, external_id from jsonb_populate_recordset(null::social_accounts, $3::jsonb))`

const keep = `
  insert into social_accounts (workspace_id, created_by, platform, name, external_id)
  select $1, $2, r.platform, r.name, r.external_id from jsonb_populate_recordset(null::social_accounts, $3::jsonb) r
  on conflict (workspace_id, platform, external_id) do update set name = excluded.name, is_connected = true`

/** Whoever took a page away from us there cannot be written to any more. It stays while posts name it. */
const tidy = `
  delete from social_accounts a where workspace_id = $1 and platform = any ($2) and not ${listed}
    and not exists (select from social_posts where account_id = a.id)`
const close = `update social_accounts set is_connected = false where workspace_id = $1 and platform = any ($2) and not ${listed}`

const stranded = `
  select p.id, p.workspace_id, p.created_by, p.failure as told, a.name from social_posts p join social_accounts a on a.id = p.account_id
  where p.workspace_id = $1 and p.status = 'scheduled' and not a.is_connected`
/** What is still to come is planned again. */
const free = `
  update social_posts p set failure = null from social_accounts a
  where a.id = p.account_id and p.workspace_id = $1 and a.is_connected and p.status = 'scheduled' and p.failure is not null
    and p.scheduled_at > now()`

/** Says of planned posts whose page or profile is gone that they will not be published. */
async function keepAccounts(sql: Sql, userId: string | null, [workspaceId, platforms, found]: Found) {
  await sql.query(tidy, [workspaceId, platforms, found])
  await sql.query(close, [workspaceId, platforms, found])
  await sql.query(keep, [workspaceId, userId, found])
  await sql.query(free, [workspaceId])
  for (const { name, ...post } of await sql.query<WaitingPost & { name: string }>(stranded, [workspaceId])) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction
    await giveUp(sql, post, 'scheduled', new ConnectionProblem('missing', name).message)
  }
}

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
  await call.asService((sql) => keepAccounts(sql, call.userId, [workspace_id, platforms, JSON.stringify(found)]))
  return { total: found.length }
})
