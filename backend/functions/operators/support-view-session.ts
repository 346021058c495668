import { createHash, randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { workspaceRoles } from '~/packages/core/rights/roles'

const id = v.pipe(v.string(), v.uuid())
const wish = v.object({
  action: v.literal('create'),
  target_workspace_id: id,
  target_user_id: v.nullish(id),
  simulated_role: v.nullish(v.picklist(workspaceRoles)),
})

/** Begins a look at a workspace, as a member or in a role. The token opens it once, within a minute, for the same person. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  const { target_workspace_id: workspace, target_user_id: member, simulated_role } = await readBody(request, wish)
  const [right] = await asCaller((sql) =>
    sql.query<{ may: boolean }>(`select operator_may('support_views.start') as may`),
  )
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  const token = randomBytes(32).toString('base64url')
  return asService(async (sql) => {
    const [target] = await sql.query<{ is_member: boolean }>(
      `select exists (select from memberships m where workspace_id = w.id and user_id = $2 and is_live(m)) as is_member
       from workspaces w where id = $1 and deleted_at is null`,
      [workspace, member ?? null],
    )
    if (!target) throw new FunctionProblem(404, 'This workspace no longer exists')
    if (member && !target.is_member) throw new FunctionProblem(404, 'This person is no longer a member')
    const role = member ? null : (simulated_role ?? 'admin')
    await sql.query(
      `insert into support_view_sessions (workspace_id, operator_id, target_user_id, simulated_role, token_hash)
       values ($1, $2, $3, $4, $5)`,
      [workspace, userId, member ?? null, role, createHash('sha256').update(token).digest('hex')],
    )
    return { token }
  })
})
