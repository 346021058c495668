import * as v from 'valibot'
import type { Account, OutsideService } from '~/backend/server/connections/outsideService'
import { keepKey } from '~/backend/server/connections/keptKeys'
import { noteRemoval } from '~/backend/server/connections/noteRemoval'
import { readAccount } from '~/backend/server/connections/readAccount'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { requireSwitchedOn } from '~/backend/server/connections/integrationRegistry'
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

/** By its code forms say it at their field. */
const unknownKey = (title: string) =>
  new FunctionProblem(422, `${title} does not know this key. Copy it again from your ${title} account.`, {
    code: 'key_refused',
  })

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
  const site = key.site?.(fields)
  if (key.site && !site) return undefined
  const url = site ? `https://${site}${key.trialUrl}` : key.trialUrl
  const answer = await sendOutside(service, { url, headers: key.headers(fields) })
  if (answer.status >= 500)
    throw new FunctionProblem(502, `${service.title} does not answer. Try again in a few minutes.`)
  return answer.ok ? readAccount(await readFields(answer), key.accountFields) : undefined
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
    throw new FunctionProblem(403, 'Only administrators can manage the keys of a workspace')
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
  await requireSwitchedOn(call.backend.database, id, workspaceId)
  const fields = sent.credentials ?? {}
  if (!isOfKind(service, fields)) {
    const begins = service.key?.begins?.join(' or ')
    throw new FunctionProblem(422, `This is another kind of key. The right one begins with ${begins}`)
  }
  const account = await tryKey(service, fields)
  if (!account) throw unknownKey(service.title)
  const accountName = account.name ?? account.email
  if (sent.action === 'save') {
    const secret = fields[service.key?.fields.find(({ isPlain }) => !isPlain)?.name ?? ''] ?? ''
    const masked = service.key?.begins && `${secret.slice(0, 7)}...${secret.slice(-4)}`
    const shown = { accountName, lastFour: secret.slice(-4), masked }
    await call.asService((sql) =>
      keepKey(sql, call.backend, { workspaceId, type: id, fields, shown, userId: call.userId }),
    )
  }
  return { success: true, account_name: accountName }
}
