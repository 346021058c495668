import * as v from 'valibot'
import { useToken, type Replaced } from '~/backend/server/auth/refreshTokens'
import { service } from '~/backend/server/database/database'
import { edgeFunction, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readText } from '~/backend/server/readText'
import { isForUs, refuseAssistant } from './mcp/agreement'
import { hashOf, readRenewal, tokensOf } from './mcp/assistants'

type Connection = { id: string; scopes: string[]; token_number: number }

const words = v.string()
const wish = v.variant('grant_type', [
  v.object({
    grant_type: v.literal('authorization_code'),
    code: words,
    code_verifier: words,
    client_id: words,
    redirect_uri: v.optional(words),
    resource: v.optional(words),
  }),
  v.object({
    grant_type: v.literal('refresh_token'),
    refresh_token: words,
    client_id: v.optional(words),
    resource: v.optional(words),
  }),
])
type Wish = v.InferOutput<typeof wish>

/** A code serves once, within five minutes, and only whoever knows the secret behind it. */
const spend = `
  update mcp_tokens set code_hash = null, connected_at = now()
  where code_hash = $1 and code_challenge = $2 and client_id::text = $3 and return_address = coalesce($4, return_address)
    and created_at > now() - interval '5 minutes' and revoked_at is null
  returning id, scopes, token_number`

async function spendCode(
  { code, code_verifier, client_id, redirect_uri }: Extract<Wish, { grant_type: 'authorization_code' }>,
  { backend }: FunctionCall,
) {
  const values = [hashOf(code), hashOf(code_verifier), client_id, redirect_uri]
  const [connection] = await backend.database.query<Connection>(spend, values)
  return connection
}

/** Each token renews once. Whoever shows one a second time has stolen it, or was robbed: the connection ends for both. */
async function renew(token: string, { backend }: FunctionCall): Promise<Connection | undefined> {
  const given = readRenewal(token, backend.secrets)
  if (!given) return undefined
  return backend.database.transaction(service, async (sql) => {
    const [connection] = await sql.query<Connection & { replaced: Replaced }>(
      `select id, scopes, token_number, replaced from mcp_tokens where id = $1 and revoked_at is null and connected_at is not null for update`,
      [given.sessionId],
    )
    if (!connection) return undefined
    const next = useToken(given.number, connection, Date.now())
    if (!next) {
      await sql.query('update mcp_tokens set revoked_at = now() where id = $1', [connection.id])
      return undefined
    }
    const { token_number, replaced } = next
    await sql.query('update mcp_tokens set token_number = $2, replaced = $3 where id = $1', [
      connection.id,
      token_number,
      replaced,
    ])
    return { ...connection, token_number }
  })
}

/** Gives an application its tokens: for the code with which a person came back to it, or for the last one that it got here. */
export default edgeFunction(async (call) => {
  const sent = Object.fromEntries(new URLSearchParams(await readText(call.request, 20_000)))
  const { success, output: wanted } = v.safeParse(wish, sent)
  if (!success) {
    const isKnown = sent.grant_type === 'authorization_code' || sent.grant_type === 'refresh_token'
    return refuseAssistant(400, isKnown ? 'invalid_request' : 'unsupported_grant_type', 'Something is missing')
  }
  if (!isForUs(wanted.resource, call.backend))
    return refuseAssistant(400, 'invalid_target', 'This is no address of ours')
  const connection = await (wanted.grant_type === 'refresh_token'
    ? renew(wanted.refresh_token, call)
    : spendCode(wanted, call))
  if (!connection) return refuseAssistant(400, 'invalid_grant', 'This has run out. Ask the person again.')
  const tokens = { ...tokensOf(connection, call.backend.secrets), scope: connection.scopes.join(' ') }
  return Response.json(tokens, { headers: { 'cache-control': 'no-store' } })
})
