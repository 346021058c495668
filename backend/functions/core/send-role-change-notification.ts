/*
 * Mails a member the name of the role they hold now. A query with the caller's own rights decides
 * whether there is a row to tell of; only then does the service connection fetch the member's
 * texts and hand over the mail. The request gives just the two ids and the old role.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import type { Translate } from '~/packages/core/translations'

const body = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  userId: v.pipe(v.string(), v.uuid()),
  oldRole: v.optional(v.string(), ''),
})

type Change = { role: string; email: string | null; workspace: string; by: string | null }

/** Roles of the workspace's own have the name that somebody gave them. */
function roleName(t: Translate, role: string): string {
  const known = normalizeRole(role)
  return known ? t(roleLabels[known].key, roleLabels[known].english) : role
}

/** Tells a member by mail that their role changed. Names, address and new role are what the database knows. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId, userId: memberId, oldRole } = await readBody(request, body)
  // Here auth.uid() is whoever calls, so "by" is their name. A custom role's name goes before
  // m.role. No row comes back for a missing membership or a missing right alike, and both end in
  // the same 403.
  const [change] = await asCaller((sql) =>
    sql.query<Change>(
      `select coalesce((select name from custom_roles where id = m.custom_role_id), m.role) as role, p.email, w.name as workspace,
         (select display_name from profiles where user_id = auth.uid()) as by
       from memberships m join profiles p on p.user_id = m.user_id join workspaces w on w.id = m.workspace_id
       where m.workspace_id = $1 and m.user_id = $2 and m.workspace_id in (select my_workspaces('members', 'manage'))`,
      [workspaceId, memberId],
    ),
  )
  if (!change) throw new FunctionProblem(403, 'You may not tell this member about their role')
  const { role, email, workspace, by } = change
  if (!email) return { sent: false }
  await asService(async (sql) => {
    const t = await textsForPerson(sql, memberId)
    const now = roleName(t, role)
    const subject = t('notices:roleNow', 'Your role in {{workspace}} is now: {{role}}', { workspace, role: now })
    // The stored values are compared, not their translations. With "viewer" sent and "admin"
    // stored, both names stand around the arrow; with "admin" or nothing sent this stays empty,
    // and filter(Boolean) drops it below, as it does a missing "by".
    const before = oldRole && oldRole !== role ? `${roleName(t, oldRole)} → ${now}` : ''
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: workspaceId,
      isOfPlatform: true,
      subject,
      text: [subject, before, by].filter(Boolean).join('\n\n'),
      link: { label: t('common:open', 'Open'), href: `${backend.address}/home` },
    })
  })
  return { sent: true }
})
