import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { keepKey, readKey } from '~/backend/server/connections/keptKeys'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keyOfChannel, platforms } from './social/platforms'

const uuid = v.pipe(v.string(), v.uuid())
const word = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000))
const order = v.variant('action', [
  v.object({
    action: v.literal('connect'),
    workspace_id: uuid,
    platform: v.picklist(['whatsapp', 'instagram', 'messenger']),
    account_id: word,
    account_name: word,
    access_token: word,
    webhook_secret: v.optional(word),
    metadata: v.optional(v.record(v.string(), v.string()), {}),
  }),
  v.object({ action: v.literal('disconnect'), workspace_id: uuid, channel_id: uuid }),
])

const keep = `
  insert into support_channels (id, workspace_id, created_by, platform, account_id, account_name, metadata, integration_id, hears)
  values ($1, $2, $3, $4, $5, $6, $7, $8, $9)
  on conflict (workspace_id, platform, account_id) do update set account_name = excluded.account_name,
    metadata = excluded.metadata, integration_id = excluded.integration_id, hears = excluded.hears, problem = null`

/** Connects the accounts by which customers write, and ends that. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  const sent = await readBody(request, order)
  const { workspace_id: workspaceId } = sent
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('support', 'manage'))`, [workspaceId]),
  )
  if (!allowed) throw new FunctionProblem(403, 'Only people who manage support can connect its channels')
  if (sent.action === 'disconnect') {
    // The channel goes with its key.
    await asService((sql) =>
      sql.query('delete from workspace_integrations where workspace_id = $1 and integration_type = $2', [
        workspaceId,
        keyOfChannel(sent.channel_id),
      ]),
    )
    return { success: true }
  }
  const { platform, account_id, account_name, access_token, webhook_secret, metadata } = sent
  const { title, trialUrl, idField } = platforms[platform]
  if (/[^\x21-\x7e]/.test(access_token)) throw new FunctionProblem(422, `${title} does not know this access token`)
  const headers = { authorization: `Bearer ${access_token}` }
  const answer = await sendOutside({ title }, { url: trialUrl(account_id), headers })
  const known = await readFields(answer)
  if (answer.status >= 500) throw new FunctionProblem(502, `${title} does not answer. Try again in a few minutes.`)
  if (!answer.ok) throw new FunctionProblem(422, `${title} does not know this account id with this access token`)
  if (String(known[idField]) !== account_id) {
    throw new FunctionProblem(422, `This access token is for the account ${String(known[idField])}`)
  }
  await asService(async (sql) => {
    const [before] = await sql.query<{ id: string }>(
      'select id from support_channels where workspace_id = $1 and platform = $2 and account_id = $3',
      [workspaceId, platform, account_id],
    )
    const id = before?.id ?? randomUUID()
    // What is not typed anew stays as it is stored.
    const stored = await readKey(sql, backend, workspaceId, keyOfChannel(id))
    const secret = webhook_secret ?? stored?.webhook_secret
    const fields = { access_token, ...(secret && { webhook_secret: secret }) }
    const key = { workspaceId, type: keyOfChannel(id), fields, shown: { accountName: account_name }, userId }
    const integration = await keepKey(sql, backend, key)
    const hears = secret !== undefined
    await sql.query(keep, [id, workspaceId, userId, platform, account_id, account_name, metadata, integration, hears])
  })
  return { success: true }
})
