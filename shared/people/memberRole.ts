import { updateMember, type Member } from '~/packages/core/people/membersData'
import { heldRole, roleColumns } from '~/packages/core/rights/heldRole'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'

/** Gives a member another role, a standard one or one of the workspace's own. Whether that may be is for the database to say. */
export async function changeMemberRole(workspaceId: string | undefined, member: Member, newRole: string) {
  const actor = getOmnarSession()
  if (!workspaceId || !actor) throw new Error('No workspace or user')
  await updateMember(member.id, roleColumns(newRole))
  const payload = { target_user_id: member.user_id, old_role: heldRole(member), new_role: newRole }
  const event = { p_workspace_id: workspaceId, p_event_type: 'ROLE_CHANGED', p_payload: payload }
  await backendClient.rpc('record_event', event)
  return { memberId: member.id, newRole }
}

/** Writes to the member about it. A mail that fails changes nothing. */
export async function tellOfRoleChange(workspaceId: string | undefined, member: Member, newRole: string) {
  if (!member.email) return
  const body = {
    workspaceId,
    userId: member.user_id,
    userEmail: member.email,
    userName: member.display_name,
    oldRole: member.role,
    newRole,
    changedByName: getOmnarSession()?.display_name || 'An administrator',
  }
  const { error } = await backendClient.functions.invoke('send-role-change-notification', { body })
  if (error) console.warn('Failed to send role change notification:', error)
}
