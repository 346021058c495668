import * as v from 'valibot'
import type { Account, OutsideService } from '~/backend/server/connections/outsideService'
import { noteRemoval } from '~/backend/server/connections/noteRemoval'
import { readAccount } from '~/backend/server/connections/readAccount'
import { keyMark, seal } from '~/backend/server/connections/seal'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { serviceNamed } from '~/backend/server/connections/serviceNamed'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readIntegrations, type IntegrationRow } from './listConnections'

const order = v.object({
  scope: v.optional(v.string()),
  action: v.picklist(['list', 'save', 'try', 'remove']),
  integration_type: v.optional(v.string()),
  provider: v.optional(v.string()),
  credentials: v.optional(v.record(v.string(), v.pipe(v.string(), v.trim(), v.maxLength(10_000)))),
})

/** Where the service does not know a key, and so its field says it. */
const refusedKey = (title: string) =>
  Response.json(
    { error: `${title} does not know this key. Copy it again from your ${title} account.`, code: 'key_refused' },
    { status: 422 },
  )

const isOfKind = ({ key }: OutsideService, fields: Record<string, string>) =>
  !key?.begins || key.begins.some((start) => Object.values(fields)[0]?.startsWith(start))

/** Whose key it is, by one harmless request; undefined where the service refuses it. */
async function tryKey(service: OutsideService, fields: Record<string, string>): Promise<Account | undefined> {
  const { key } = service
  if (!key) throw new FunctionProblem(400, `${service.title} is not connected by a key`)
  const missing = key.fields.find(({ name }) => !fields[name])
  if (missing) throw new FunctionProblem(400, `${missing.label} is missing`)
  // What was copied with a line break or a quote is no header.
  if (Object.values(fields).some((value) => /[^\x21-\x7e]/.test(value))) return undefined
  const answer = await sendOutside(service, { url: key.trialUrl, headers: key.headers(fields) })
  if (answer.status >= 500)
    throw new FunctionProblem(502, `${service.title} does not answer. Try again in a few minutes.`)
  return answer.ok ? readAccount(await readFields(answer), key.accountFields) : undefined
}

type NewKey = {
  workspaceId: string
  id: string
  service: OutsideService
  fields: Record<string, string>
  account: Account
}

async function keepKey({ asService, userId, backend }: FunctionCall, key: NewKey): Promise<void> {
  const { workspaceId, id, service, fields, account } = key
  const [value = ''] = Object.values(fields)
  const masked = service.key?.begins ? `${value.slice(0, 7)}...${value.slice(-4)}` : null
  await asService(async (sql) => {
    const [kept] = await sql.query<{ id: string }>(
      `insert into workspace_integrations (workspace_id, integration_type, account_name, last_four, masked_key, connected_by)
       values ($1, $2, $3, $4, $5, $6)
       on conflict (workspace_id, integration_type) do update set account_name = excluded.account_name,
         last_four = excluded.last_four, masked_key = excluded.masked_key, connected_by = excluded.connected_by, is_active = true
       returning id`,
      [workspaceId, id, account.name ?? account.email, value.slice(-4), masked, userId],
    )
    await sql.query(
      `insert into workspace_integration_keys (integration_id, workspace_id, sealed, key_mark) values ($1, $2, $3, $4)
       on conflict (integration_id) do update set sealed = excluded.sealed, key_mark = excluded.key_mark`,
      [kept?.id, workspaceId, seal(backend.secrets, kept?.id ?? '', fields), keyMark(backend.secrets)],
    )
  })
}

/** Lists, tries, saves and removes keys of a workspace. A saved key is never read again, only its last four signs. */
export async function answerKeys(call: FunctionCall, workspaceId: string, body: unknown): Promise<Response | object> {
  const { success, output: sent, issues } = v.safeParse(order, body)
  if (!success) throw new FunctionProblem(400, `${v.getDotPath(issues[0]) ?? 'The body'}: ${issues[0].message}`)
  const [place] = await call.asCaller((sql) =>
    sql.query<{ is_admin: boolean }>(
      `select id in (select my_workspaces('admin', 'manage')) as is_admin from my_workspaces() id where id::text = $1`,
      [workspaceId],
    ),
  )
  if (!place) throw new FunctionProblem(403, 'You do not belong to this workspace')
  const isPlainList = sent.action === 'list' && sent.scope !== 'secrets'
  if (!place.is_admin && !isPlainList)
    throw new FunctionProblem(403, 'Only administrators manage the keys of a workspace')
  if (sent.action === 'list') {
    return { integrations: await call.asCaller((sql) => sql.query<IntegrationRow>(readIntegrations, [workspaceId])) }
  }

  const [id, service] = serviceNamed(call.backend, sent.integration_type ?? sent.provider ?? '')
  if (sent.action === 'remove') {
    await call.asService(async (sql) => {
      const removed = await sql.query<{ account_name: string | null }>(
        'delete from workspace_integrations where workspace_id = $1 and integration_type = $2 returning account_name',
        [workspaceId, id],
      )
      if (removed[0])
        await noteRemoval(sql, { workspaceId, userId: call.userId, id, service, account: removed[0].account_name })
    })
    return { success: true }
  }
  const fields = sent.credentials ?? {}
  if (!isOfKind(service, fields)) {
    const begins = service.key?.begins?.join(' or ')
    throw new FunctionProblem(422, `This is another kind of key. The right one begins with ${begins}`)
  }
  const account = await tryKey(service, fields)
  if (!account) return refusedKey(service.title)
  if (sent.action === 'save') await keepKey(call, { workspaceId, id, service, fields, account })
  return { success: true, account_name: account.name ?? account.email }
}
