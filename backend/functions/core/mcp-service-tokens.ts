import { randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { assistantSubjects } from '~/packages/core/connections/assistantAccess'
import { endpointOf, hashOf } from './mcp/assistants'

const id = v.pipe(v.string(), v.uuid())
const newToken = v.object({
  workspace_id: id,
  name: v.pipe(
    v.string(),
    v.trim(),
    v.minLength(1, 'Give the token a name'),
    v.maxLength(100, 'This name is too long'),
  ),
  permissions: v.strictObject({
    mcp: v.pipe(v.array(v.picklist(assistantSubjects)), v.minLength(1, 'Choose what may be read')),
  }),
  expires_in_days: v.picklist([30, 90, 365]),
})
const connectionOf = v.object({ workspace_id: id, user_id: id })

const isAdministrator = async ({ asCaller }: FunctionCall, workspaceId: string): Promise<boolean> => {
  const [place] = await asCaller((sql) =>
    sql.query(`select from my_workspaces('admin', 'manage') mine where mine = $1`, [workspaceId]),
  )
  return place !== undefined
}

async function requireAdministrator(call: FunctionCall, workspaceId: string): Promise<void> {
  if (!(await isAdministrator(call, workspaceId))) {
    throw new FunctionProblem(403, 'Only administrators of this workspace may do this')
  }
}

/** What is made and ended here stands in the audit trail. */
const logged = `insert into activity_log (workspace_id, user_id, action, details)
  values ($1, $2, $3, jsonb_build_object('category', 'settings', 'entity_type', 'assistant', 'entity_name', $4::text, 'email', $5::text))`

type ListedToken = {
  id: string
  name: string
  permissions: Record<string, unknown>
  expires_at: string | null
  last_used_at: string | null
  created_at: string
  made_by: string | null
}

async function list(call: FunctionCall, workspaceId: string) {
  await requireAdministrator(call, workspaceId)
  const tokens = await call.asService((sql) =>
    sql.query<ListedToken>(
      `select t.id, name, permissions, expires_at, last_used_at, t.created_at, p.display_name as made_by
       from service_tokens t left join profiles p on p.user_id = t.created_by
       where t.workspace_id = $1 and permissions ? 'mcp' order by t.created_at desc, t.id`,
      [workspaceId],
    ),
  )
  return { tokens, address: endpointOf(call.backend) }
}

/** The secret is told here and never again. */
async function create(call: FunctionCall) {
  const { workspace_id, name, permissions, expires_in_days } = await readBody(call.request, newToken)
  await requireAdministrator(call, workspace_id)
  const token = `zvx_${randomBytes(32).toString('base64url')}`
  await call.asService(async (sql) => {
    await sql.query(
      `insert into service_tokens (workspace_id, created_by, name, token_hash, permissions, expires_at)
       values ($1, $2, $3, $4, $5, now() + $6 * interval '1 day')`,
      [workspace_id, call.userId, name, hashOf(token), permissions, expires_in_days],
    )
    await sql.query(logged, [workspace_id, call.userId, 'assistant_token_created', name, null])
  })
  return { token }
}

async function revoke(call: FunctionCall, workspaceId: string, tokenId: string | null) {
  await requireAdministrator(call, workspaceId)
  await call.asService(async (sql) => {
    const [token] = await sql.query<{ name: string }>(
      `delete from service_tokens where id::text = $1 and workspace_id = $2 and permissions ? 'mcp' returning name`,
      [tokenId, workspaceId],
    )
    // Somebody else may have been quicker.
    if (token) await sql.query(logged, [workspaceId, call.userId, 'assistant_token_deleted', token.name, null])
  })
  return { deleted: true }
}

type Connection = {
  user_id: string
  name: string | null
  application: string
  access: string[]
  connected_at: string
  last_used_at: string | null
}

/** Which assistants people have connected: administrators see those of all colleagues, others their own. */
async function readStatus(call: FunctionCall, workspaceId: string) {
  const seesAll = await isAdministrator(call, workspaceId)
  return call.asService(async (sql) => {
    const connections = await sql.query<Connection>(
      `select t.user_id, p.display_name as name, c.name as application, t.scopes as access, t.connected_at, t.last_used_at
       from mcp_tokens t join mcp_clients c on c.id = t.client_id left join profiles p on p.user_id = t.user_id
       where t.workspace_id = $1 and t.connected_at is not null and t.revoked_at is null and ($2 or t.user_id = $3)
       order by lower(p.display_name), t.connected_at desc limit 500`,
      [workspaceId, seesAll, call.userId],
    )
    const [latest] = await sql.query<{ revoked_at: string | null }>(
      `select revoked_at from mcp_tokens where workspace_id = $1 and user_id = $2 and connected_at is not null
       order by revoked_at desc nulls first limit 1`,
      [workspaceId, call.userId],
    )
    return { revoked: latest?.revoked_at ?? null, connections }
  })
}

async function endConnection(call: FunctionCall) {
  const { workspace_id, user_id } = await readBody(call.request, connectionOf)
  if (user_id !== call.userId) await requireAdministrator(call, workspace_id)
  await call.asService(async (sql) => {
    const ended = await sql.query<{ name: string; email: string }>(
      `update mcp_tokens t set revoked_at = now() from mcp_clients c, profiles p
       where c.id = t.client_id and p.user_id = t.user_id and t.workspace_id = $1 and t.user_id = $2 and t.revoked_at is null
       returning c.name, p.email`,
      [workspace_id, user_id],
    )
    for (const { name, email } of ended) {
      await sql.query(logged, [workspace_id, call.userId, 'assistant_disconnected', name, email])
    }
  })
  return { revoked: new Date().toISOString() }
}

/**
 * The tokens of a workspace with which programs act there, and the assistants that its people have connected. Which workspace it is about
 * stands in the header, as for all functions.
 */
export default edgeFunction(async (call) => {
  const { request } = call
  const { searchParams } = new URL(request.url)
  const workspaceId = request.headers.get('x-omnar-tenant-id') ?? ''
  await requireMember(call, workspaceId)
  const action = searchParams.get('action')
  const asked = `${request.method} ${action ?? ''}`.trim()
  if (asked === 'GET') return list(call, workspaceId)
  if (asked === 'POST') return create(call)
  if (asked === 'DELETE') return revoke(call, workspaceId, searchParams.get('id'))
  if (asked === 'GET oauth_status') return readStatus(call, workspaceId)
  if (asked === 'POST revoke_oauth') return endConnection(call)
  throw new FunctionProblem(405, 'This cannot be done here')
})
