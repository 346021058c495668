import { createHmac, randomInt } from 'node:crypto'
import * as v from 'valibot'
import { textsIn } from '~/backend/server/texts/textsIn'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { languageOfCaller } from './guests/guestWords'
import { phoneOf, textGuest } from './guests/textGuest'

const to = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(50))
const service = v.literal('sms')
const body = v.variant('action', [
  v.object({
    service,
    action: v.literal('send'),
    params: v.object({ to, body: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(600)), from: v.optional(to) }),
  }),
  v.object({ service, action: v.literal('send-verification'), params: v.object({ to, channel: v.picklist(['sms']) }) }),
  v.object({
    service,
    action: v.literal('verify-code'),
    params: v.object({ to, code: v.pipe(v.string(), v.regex(/^\s*\d{6}\s*$/)) }),
  }),
])

/** The workspace in which somebody sells. Nobody else sends texts. */
async function sellingWorkspace({ request, userId, asCaller }: FunctionCall): Promise<string> {
  const wanted = request.headers.get('x-omnar-tenant-id')
  const [found] = userId
    ? await asCaller((sql) =>
        sql.query<{ id: string }>(`select id from my_workspaces('retail', 'contribute') id where id::text = $1`, [
          wanted,
        ]),
      )
    : []
  if (!found) throw new FunctionProblem(403, 'You may not send SMS for this venue')
  return found.id
}

const hashOf = ({ backend }: FunctionCall, phone: string, code: string) =>
  createHmac('sha256', backend.secrets.signingKey).update(`phone code ${phone} ${code}`).digest('hex')

async function sendCode(call: FunctionCall, workspaceId: string, typed: string) {
  const phone = phoneOf(typed)
  if (!phone) throw new FunctionProblem(422, 'This is not a phone number')
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  const t = textsIn(await languageOfCaller(call))
  await textGuest(call.backend, workspaceId, { to: phone, text: t('letters:code.is', 'Your code is'), code })
  await call.asService((sql) =>
    sql.query(
      `insert into epos_phone_codes (workspace_id, phone, code_hash) values ($1, $2, $3)
       on conflict (workspace_id, phone) do update set code_hash = excluded.code_hash, tries = 0, created_at = now()`,
      [workspaceId, phone, hashOf(call, phone, code)],
    ),
  )
  return { status: 'pending' }
}

async function checkCode(call: FunctionCall, workspaceId: string, typed: string, code: string) {
  const phone = phoneOf(typed) ?? ''
  // The try counts before it is judged, also for two at the same moment.
  const [kept] = await call.asService((sql) =>
    sql.query<{ code_hash: string }>(
      `update epos_phone_codes set tries = tries + 1 where workspace_id = $1 and phone = $2 and tries < 5
         and created_at > now() - interval '10 minutes' returning code_hash`,
      [workspaceId, phone],
    ),
  )
  if (!kept) throw new FunctionProblem(410, 'This code has expired. Send a new one')
  const valid = kept.code_hash === hashOf(call, phone, code.trim())
  if (valid) {
    await call.asService((sql) =>
      sql.query('delete from epos_phone_codes where workspace_id = $1 and phone = $2', [workspaceId, phone]),
    )
  }
  return { valid, status: valid ? 'approved' : 'pending' }
}

/** Texts and phone codes of the point of sale. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const workspaceId = await sellingWorkspace(call)
  const { action, params } = asked
  if (action === 'send') {
    const text = params.from ? `${params.from}: ${params.body}` : params.body
    await textGuest(call.backend, workspaceId, { to: params.to, text })
    // Without a provider the outbox alone has it.
    return { success: true, data: { status: process.env.TEXTS_ADDRESS ? 'sent' : 'kept' } }
  }
  const data =
    action === 'verify-code'
      ? await checkCode(call, workspaceId, params.to, params.code)
      : await sendCode(call, workspaceId, params.to)
  return { success: true, data }
})
