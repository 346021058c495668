import { createHash } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'

export type Invitation = {
  id: string
  email: string
  role: string
  status: string
  message: string | null
  banner_url: string | null
  expires_at: string | null
  custom_role_id: string | null
  /** Of a role that the workspace made for itself. */
  custom_role: string | null
  group_ids: string[] | null
  module_permissions: object | null
  workspace: { id: string; name: string; slug: string | null; logo_url: string | null; deleted_at: string | null }
  inviter: { display_name: string | null; email: string | null } | null
  /** Whoever took it up has left since, or was removed. */
  is_over: boolean
}

/** Only the hash of an invitation's token is kept, so that nobody who reads the table can join. */
export const invitationHash = (token: string) => createHash('sha256').update(token).digest('hex')

export async function findInvitation(sql: Sql, token: string): Promise<Invitation | undefined> {
  const [invitation] = await sql.query<Omit<Invitation, 'is_over'>>(
    `select i.*, to_jsonb(w) as workspace, to_jsonb(p) as inviter,
       (select name from custom_roles where id = i.custom_role_id) as custom_role
     from workspace_invitations i join workspaces w on w.id = i.workspace_id left join profiles p on p.user_id = i.created_by
     where i.token_hash = $1 for update of i`,
    [invitationHash(token)],
  )
  if (!invitation) return undefined
  // Asked once the invitation is held: whoever accepts it twice at once has become a member meanwhile.
  const [answer] = await sql.query<Pick<Invitation, 'is_over'>>(
    `select accepted_by is not null and not exists (select from memberships m
       where m.workspace_id = i.workspace_id and m.user_id = accepted_by and is_live(m)) as is_over
     from workspace_invitations i where id = $1`,
    [invitation.id],
  )
  return { ...invitation, ...answer! }
}

export function invitationState(invitation: Invitation, now: Date) {
  if (invitation.status === 'accepted' && !invitation.is_over) return 'accepted'
  if (invitation.status !== 'pending' || invitation.workspace.deleted_at) return 'withdrawn'
  return invitation.expires_at && new Date(invitation.expires_at) <= now ? 'expired' : 'open'
}
