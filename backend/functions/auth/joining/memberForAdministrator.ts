import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

export type ManagedMember = {
  email: string
  name: string
  role: string
  workspace: string
  slug: string | null
  /** The administrator who asks. */
  sender: string
  /** An address that its owner has yet to confirm. */
  newEmail: string | null
}

/** A member as their administrator may write to them: names and addresses are what the database knows. */
export async function memberForAdministrator(
  { asCaller, asService }: FunctionCall,
  workspaceId: string,
  memberId: string,
): Promise<ManagedMember> {
  const [member] = await asCaller((sql) =>
    sql.query<Omit<ManagedMember, 'newEmail'>>(
      `select p.email, coalesce(p.display_name, p.email) as name, w.name as workspace, w.slug,
         coalesce((select name from custom_roles where id = m.custom_role_id), m.role) as role,
         coalesce((select display_name from profiles where user_id = auth.uid()), 'An administrator') as sender
       from memberships m join profiles p on p.user_id = m.user_id join workspaces w on w.id = m.workspace_id
       where m.workspace_id = $1 and m.user_id = $2 and is_live(m) and m.workspace_id in (select my_workspaces('members', 'manage'))`,
      [workspaceId, memberId],
    ),
  )
  if (!member?.email) throw new FunctionProblem(403, 'Only administrators of this workspace may do this')
  const [account] = await asService((sql) =>
    sql.query<{ email_change: string | null }>('select email_change from auth.users where id = $1', [memberId]),
  )
  return { ...member, newEmail: account?.email_change || null }
}
