import { randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { knownSubjects } from '~/backend/server/tools/allTools'
import { assistantSubjects } from '~/packages/core/connections/assistantAccess'
import { type FeatureFlag, isFeatureOn } from '~/packages/core/rights/featureFlags'
import { isForUs } from './mcp/agreement'
import { connectorFlag, hashOf } from './mcp/assistants'

const words = v.optional(v.pipe(v.string(), v.maxLength(2000)), '')
const body = v.object({
  /** What the application wrote into the address of the page. */
  request: v.object({
    response_type: words,
    client_id: words,
    redirect_uri: words,
    code_challenge: words,
    code_challenge_method: words,
    scope: words,
    state: words,
    resource: words,
  }),
  /** What the person agrees to; without it this only tells who asks for what. */
  agreed: v.optional(
    v.object({ workspace_id: v.pipe(v.string(), v.uuid()), access: v.pipe(v.array(v.string()), v.minLength(1)) }),
  ),
})

type Workspace = { id: string; name: string; logo_url: string | null }

const ownWorkspaces = `select id, name, logo_url from workspaces where id in (select my_workspaces()) order by lower(name), id`

const logged = `insert into activity_log (workspace_id, user_id, action, details) values ($1, $2, 'assistant_connected', $3)`

/** Has a person decide what an application may read for them, and leads back to it. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { request, agreed } = await readBody(call.request, body)
  const { redirect_uri, state, code_challenge } = request
  const [client] = await call.asService((sql) =>
    sql.query<{ id: string; name: string }>(
      'select id, name from mcp_clients where id::text = $1 and $2 = any (return_addresses)',
      [request.client_id, redirect_uri],
    ),
  )
  // Nobody is led to an address that the application has not named before.
  if (!client) return { status: 'unknown' as const }
  const { backend } = call
  const leadBack = (said: Record<string, string>) => {
    const url = new URL(redirect_uri)
    for (const [name, value] of Object.entries({ ...said, ...(state && { state }), iss: backend.address }))
      url.searchParams.set(name, value)
    return url.href
  }
  const isComplete =
    request.response_type === 'code' && code_challenge.length === 43 && request.code_challenge_method === 'S256'
  if (!isComplete || !isForUs(request.resource, backend)) {
    return { status: 'wrong' as const, address: leadBack({ error: isComplete ? 'invalid_target' : 'invalid_request' }) }
  }

  const [flag] = await backend.database.query<FeatureFlag>('select * from feature_flags where key = $1', [
    connectorFlag,
  ])
  if (!agreed) {
    const workspaces = await call.asCaller((sql) => sql.query<Workspace>(ownWorkspaces))
    const asked = knownSubjects(request.scope.split(' '))
    return {
      status: 'open' as const,
      application: client.name,
      returns_to: new URL(redirect_uri).host,
      asked: asked.length > 0 ? asked : [...assistantSubjects],
      workspaces: workspaces.filter(({ id }) => isFeatureOn(flag, id)),
      decline_address: leadBack({ error: 'access_denied' }),
    }
  }

  const { workspace_id } = agreed
  const userId = await requireMember(call, workspace_id)
  const access = knownSubjects(agreed.access)
  if (!isFeatureOn(flag, workspace_id)) throw new FunctionProblem(403, 'This workspace is closed to assistants')
  if (access.length === 0) throw new FunctionProblem(400, 'Choose what may be read')
  const code = randomBytes(32).toString('base64url')
  await call.asService(async (sql) => {
    await sql.query('update mcp_clients set agreed_at = coalesce(agreed_at, now()) where id = $1', [client.id])
    await sql.query(
      `insert into mcp_tokens (workspace_id, user_id, client_id, scopes, return_address, code_hash, code_challenge)
       values ($1, $2, $3, $4, $5, $6, $7)`,
      [workspace_id, userId, client.id, access, redirect_uri, hashOf(code), code_challenge],
    )
    const details = { category: 'settings', entity_type: 'assistant', entity_name: client.name, access }
    await sql.query(logged, [workspace_id, userId, details])
  })
  return { status: 'agreed' as const, address: leadBack({ code }) }
})
