import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

const body = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  userId: v.pipe(v.string(), v.uuid()),
  oldRole: v.optional(v.string(), ''),
})

type Change = { role: string; email: string | null; member: string; workspace: string; by: string }

const roleName = (role: string) => role.replaceAll('_', ' ')

/** Tells a member by mail that their role changed. Names, address and new role are what the database knows. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId, userId: memberId, oldRole } = await readBody(request, body)
  const [change] = await asCaller((sql) =>
    sql.query<Change>(
      `select coalesce((select name from custom_roles where id = m.custom_role_id), m.role) as role, p.email, coalesce(p.display_name, p.email) as member, w.name as workspace,
         coalesce((select display_name from profiles where user_id = auth.uid()), 'An administrator') as by
       from memberships m join profiles p on p.user_id = m.user_id join workspaces w on w.id = m.workspace_id
       where m.workspace_id = $1 and m.user_id = $2 and m.workspace_id in (select my_workspaces('members', 'manage'))`,
      [workspaceId, memberId],
    ),
  )
  if (!change) throw new FunctionProblem(403, 'You may not tell this member about their role')
  const { role, email, member, workspace, by } = change
  if (!email) return { sent: false }
  const before = oldRole && oldRole !== role ? ` It was ${roleName(oldRole)} before.` : ''
  await asService((sql) =>
    sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: workspaceId,
      isOfPlatform: true,
      subject: `Your role in ${workspace} has changed`,
      text: `Hello ${member}, ${by} made you ${roleName(role)} in ${workspace}.${before}`,
      link: { label: `Open ${workspace}`, href: `${backend.address}/home` },
    }),
  )
  return { sent: true }
})
