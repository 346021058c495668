import { signingToken } from '~/backend/functions/phones/provider/providerAccount'
import { unseal } from '~/backend/server/connections/seal'
import { serviceNamed } from '~/backend/server/connections/serviceNamed'
import { edgeFunction, FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { allowLong, readText } from '~/backend/server/readText'

type Sender = { secret?: string; workspace_id: string | null }

/** The service knows the secret of this copy, or the one that a workspace copied from there with its key. */
async function senderOf({ asService, backend }: FunctionCall, provider: string, place?: string): Promise<Sender> {
  if (!place) {
    return { secret: process.env[`${provider.replaceAll('-', '_').toUpperCase()}_SIGNING_SECRET`], workspace_id: null }
  }
  const [row] = await asService((sql) =>
    sql.query<{ id: string; sealed: string; workspace_id: string }>(
      `select i.id, sealed, i.workspace_id from workspace_integrations i
       join workspace_integration_keys on integration_id = i.id
       where $1 in (i.id::text, i.workspace_id::text) and integration_type = $2 and is_active`,
      [place, provider],
    ),
  )
  if (!row) return { workspace_id: null }
  const fields = unseal<{ signing_secret?: string }>(backend.secrets, row.id, row.sealed)
  return { secret: fields.signing_secret, workspace_id: row.workspace_id }
}

/**
 * Where outside services call us: `/functions/v1/service-call/slack`, and for the key of one workspace with the id of its
 * integration, or its own, behind. The answer goes out at once, and jobs made with `serviceJob` do the work.
 */
export default edgeFunction(async (call) => {
  const [name = '', place] = new URL(call.request.url).pathname.split('/').slice(4)
  const [provider, { title, calls }] = serviceNamed(call.backend, name)
  const sender = await senderOf(call, provider, place)
  const { workspace_id } = sender
  const refused = new FunctionProblem(401, `This does not come from ${title}`)
  if (!calls || !sender.secret) throw refused
  // Its signature covers the whole body.
  allowLong(call.request)
  const body = await readText(call.request, 2_000_000)
  if (body === undefined) throw new FunctionProblem(413, 'The call is too long')
  const { pathname, search } = new URL(call.request.url)
  const received = { headers: call.request.headers, body, url: call.backend.address + pathname + search }
  const own = provider === 'twilio' && !place ? signingToken(new URLSearchParams(body).get('AccountSid')) : undefined
  if (!calls.isGenuine(received, own ?? sender.secret, new Date())) throw refused
  const id = calls.idOf(received)
  if (id) {
    const workers = [...call.backend.jobs].filter(([, job]) => job.service === provider).map(([job]) => job)
    await call.asService(async (sql) => {
      const [first] = await sql.query<{ is_new: boolean }>('select internal.take_call($1, $2) as is_new', [
        provider,
        // Nobody uses up the names of others' calls.
        workspace_id ? `${workspace_id} ${id}` : id,
      ])
      if (first?.is_new) for (const job of workers) await runLater(sql, job, { workspace_id, body })
    })
  }
  return (await calls.answer?.(received, call)) ?? { received: true }
})
