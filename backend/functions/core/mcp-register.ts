import * as v from 'valibot'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { readText } from '~/backend/server/readText'
import { refuseAssistant, isReturnAddress } from './mcp/agreement'

const registrations = sharedLimiter('assistants registered', 60, 3_600_000)

const application = v.object({
  client_name: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(100)), ''),
  redirect_uris: v.pipe(v.array(v.pipe(v.string(), v.maxLength(500))), v.minLength(1), v.maxLength(10)),
})

/** An application names itself before it asks a person. That gives it no right, and is forgotten unless somebody agrees. */
export default edgeFunction(async ({ request, from, backend }) => {
  const sent = v.safeParse(v.pipe(v.string(), v.parseJson(), application), await readText(request, 20_000))
  if (!sent.success)
    return refuseAssistant(400, 'invalid_client_metadata', 'Give redirect_uris, and a short client_name')
  const { client_name, redirect_uris } = sent.output
  if (!redirect_uris.every(isReturnAddress)) {
    const words = 'Return addresses begin with https://, or lead to the machine of the person'
    return refuseAssistant(400, 'invalid_redirect_uri', words)
  }
  if (!(await registrations.take(backend.database, from))) {
    return refuseAssistant(429, 'temporarily_unavailable', 'Too many applications from here. Try again in an hour.')
  }
  const name = client_name || new URL(redirect_uris[0]!).hostname
  const [client] = await backend.database.query<{ id: string }>(
    'insert into mcp_clients (name, return_addresses) values ($1, $2) returning id',
    [name, redirect_uris],
  )
  const registered = {
    client_id: client?.id,
    client_id_issued_at: Math.floor(Date.now() / 1000),
    client_name: name,
    redirect_uris,
    grant_types: ['authorization_code', 'refresh_token'],
    response_types: ['code'],
    token_endpoint_auth_method: 'none',
  }
  return Response.json(registered, { status: 201, headers: { 'cache-control': 'no-store' } })
})
