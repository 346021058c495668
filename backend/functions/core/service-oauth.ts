import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { clientOf } from '~/backend/server/connections/clientOf'
import { requireSwitchedOn } from '~/backend/server/connections/integrationRegistry'
import { serviceNamed } from '~/backend/server/connections/serviceNamed'
import { beginConsent } from './consent/beginConsent'
import { disconnect } from './consent/disconnect'
import { finishConsent } from './consent/finishConsent'
import { refuseClosed, requireOwner } from './consent/requireOwner'

const short = v.pipe(v.string(), v.maxLength(2000))
const body = v.object({
  action: v.picklist(['get-auth-url', 'callback', 'exchange-code', 'check-connection', 'disconnect']),
  workspaceId: v.optional(v.pipe(v.string(), v.uuid())),
  /** Where a service serves both: whose connection is meant. */
  owner: v.optional(v.picklist(['person', 'workspace'])),
  /** Which one, where a service is connected with several accounts. */
  connectionId: v.optional(v.pipe(v.string(), v.uuid())),
  code: v.optional(short, ''),
  state: v.optional(short, ''),
  /** A secret of this browser, which has to come back with the code. */
  browser: v.optional(short, ''),
  redirectUri: v.optional(short),
  returnUrl: v.optional(short),
})

export type ConsentCall = v.InferOutput<typeof body>

/**
 * Connects an outside account by letting its owner agree at the service: `google-oauth`, `slack-oauth` and every other
 * `<service>-oauth`. Person and workspace are those that the access token and the rights allow.
 */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Session expired. Please sign in and try again.')
  const name = new URL(call.request.url).pathname.split('/')[3]?.replace(/-oauth$/, '') ?? ''
  const [provider, service] = serviceNamed(call.backend, name)
  const { consent } = service
  if (!consent) throw new FunctionProblem(404, `${service.title} is connected by a key`)
  const sent = await readBody(call.request, body)
  const place = { call, sent, userId: call.userId, provider, service, consent }
  if (sent.action === 'callback' || sent.action === 'exchange-code') return finishConsent(place)

  const owner = sent.owner ?? service.connectedBy[0] ?? 'person'
  const isReading = sent.action === 'check-connection'
  const workspaceId = await requireOwner(call, service, owner, sent.workspaceId, isReading)
  if (sent.action === 'get-auth-url') {
    await refuseClosed(call, service, workspaceId)
    await requireSwitchedOn(call.backend.database, provider, workspaceId)
    return clientOf(provider, consent) ? beginConsent(place, workspaceId, owner) : { needsSetup: true }
  }
  const [connection] = await call.asCaller((sql) =>
    sql.query<{ id: string; accountEmail: string | null; accountName: string | null; isExpired: boolean }>(
      `select id, account_email as "accountEmail", account_name as "accountName",
         coalesce(token_expires_at <= now(), false) as "isExpired"
       from oauth_connections where workspace_id = $1 and provider = $2 and user_id is not distinct from $3
         and ($4::uuid is null or id = $4)`,
      [workspaceId, provider, owner === 'person' ? call.userId : null, sent.connectionId ?? null],
    ),
  )
  if (sent.action === 'disconnect') return disconnect(place, connection?.id)
  return { connected: Boolean(connection), connection, needsSetup: !clientOf(provider, consent) }
})
