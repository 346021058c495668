import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findInvitation, invitationState } from './joining/invitations'

/** Makes the signed-in person a member, if the invitation is open and went to their address. Asked again it says so. */
export default edgeFunction(async ({ request, userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { invitation_token } = await readBody(request, v.object({ invitation_token: v.string() }))
  return asService(async (sql) => {
    const invitation = await findInvitation(sql, invitation_token)
    const account = await accountById(sql, userId)
    if (!invitation || !account) return { status: 'unknown' as const }
    const { id, email, workspace } = invitation
    const state = invitationState(invitation, new Date())
    if (email.toLowerCase() !== account.email.toLowerCase()) return { status: 'other_address' as const, email }
    const { id: workspace_id, name: workspace_name, slug } = workspace
    if (state !== 'open') return { status: state, workspace_id, workspace_name, slug }
    const { role, group_ids, custom_role_id, module_permissions } = invitation
    await sql.query(
      `select admit_member($1, $2, $3, 'invitation', $4, $5, $6,
       (select created_by from workspace_invitations where id = $7))`,
      [workspace_id, userId, role, group_ids, custom_role_id, module_permissions, id],
    )
    await sql.query(
      `update workspace_invitations set status = 'accepted', accepted_by = $2, accepted_at = now() where id = $1`,
      [id, userId],
    )
    return { status: 'ok' as const, workspace_id, workspace_name, slug }
  })
})
