import { randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { hashOf } from '~/backend/functions/core/mcp/assistants'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const wish = v.variant('action', [
  v.object({ action: v.literal('list') }),
  v.object({
    action: v.literal('create'),
    name: v.pipe(
      v.string(),
      v.trim(),
      v.minLength(1, 'Say which application it is for'),
      v.maxLength(100, 'This name is too long'),
    ),
    expires_in_days: v.picklist([30, 90, 365]),
    /** Whose knowledge the application may ask, as the person who makes the token. */
    workspace_id: v.nullish(id),
  }),
  v.object({ action: v.literal('revoke'), id }),
])

type ListedToken = {
  id: string
  name: string
  created_at: string
  expires_at: string
  last_used_at: string | null
  made_by: string | null
  workspace_name: string | null
}

const listed = `
  select t.id, t.name, t.created_at, t.expires_at, t.last_used_at, p.display_name as made_by, w.name as workspace_name
  from service_tokens t left join profiles p on p.user_id = t.created_by left join workspaces w on w.id = t.workspace_id
  where permissions ? 'gateway' order by t.created_at desc, t.id`

const logged = `insert into super_admin_log (action, target_type, target_id, target_name, super_admin_id) values ($1, 'service_token', $2, $3, $4)`

/** The tokens with which applications of the platform ask AI. Each is told once, and only its hash is kept. */
export default edgeFunction(async (call) => {
  const { userId, asCaller, asService, request } = call
  const asked = await readBody(request, wish)
  const right = asked.action === 'list' ? `operator_may('figures.view')` : `operator_may('health.edit')`
  const [role] = await asCaller((sql) => sql.query<{ may: boolean }>(`select ${right} as may`))
  if (!userId || !role?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  if (asked.action === 'list') return { tokens: await asService((sql) => sql.query<ListedToken>(listed)) }
  if (asked.action === 'revoke') {
    await asService(async (sql) => {
      const [token] = await sql.query<{ name: string }>(
        `delete from service_tokens where id = $1 and permissions ? 'gateway' returning name`,
        [asked.id],
      )
      // Somebody else may have been quicker.
      if (token) await sql.query(logged, ['revoke_service_token', asked.id, token.name, userId])
    })
    return { deleted: true }
  }
  const { name, expires_in_days, workspace_id = null } = asked
  if (workspace_id) await requireMember(call, workspace_id)
  const token = `zvx_${randomBytes(32).toString('base64url')}`
  await asService(async (sql) => {
    const [namesake] = await sql.query(
      `select from service_tokens where permissions ? 'gateway' and lower(name) = lower($1) and expires_at > now()`,
      [name],
    )
    // Usage is told apart by the names of applications.
    if (namesake) throw new FunctionProblem(409, 'There is a token for an application of this name already')
    const [made] = await sql.query<{ id: string }>(
      `insert into service_tokens (workspace_id, created_by, name, token_hash, permissions, expires_at)
       values ($1, $2, $3, $4, $5, now() + $6 * interval '1 day') returning id`,
      [
        workspace_id,
        userId,
        name,
        hashOf(token),
        workspace_id ? { gateway: true, knowledge: true } : { gateway: true },
        expires_in_days,
      ],
    )
    await sql.query(logged, ['create_service_token', made!.id, name, userId])
    if (!workspace_id) return
    // Its administrators read of it where they read of assistants.
    await sql.query(
      `insert into activity_log (workspace_id, user_id, action, details) values ($1, $2, 'assistant_token_created',
         jsonb_build_object('category', 'settings', 'entity_type', 'assistant', 'entity_name', $3::text))`,
      [workspace_id, userId, name],
    )
  })
  return { token }
})
