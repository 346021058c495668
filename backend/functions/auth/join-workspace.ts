import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findInviteLink, standingOf, type InviteLink } from './joining/inviteLinks'

async function join(sql: Sql, link: InviteLink, userId: string): Promise<string> {
  const { id, workspace_id, role, group_ids } = link
  const account = await accountById(sql, userId)
  const standing = account ? await standingOf(sql, link, account) : 'unknown'
  if (standing) return standing
  if (!link.require_approval) {
    await sql.query(`select admit_member($1, $2, $3, 'invite_link', $4)`, [workspace_id, userId, role, group_ids])
    return 'ok'
  }
  await sql.query(
    `insert into workspace_join_requests (workspace_id, user_id, email, requested_role, invite_link_id)
     values ($1, $2, $3, $4, $5) on conflict do nothing`,
    [workspace_id, userId, account?.email, role, id],
  )
  await tellAdministrators(sql, link, account?.email ?? '')
  return 'requested'
}

/** Nobody would look for a request that they don't know of. */
async function tellAdministrators(sql: Sql, { workspace_id, workspace, name }: InviteLink, email: string) {
  await sql.query(
    `insert into notifications (workspace_id, user_id, type, title, message, priority, link, dedupe_key)
     select workspace_id, user_id, 'member_request', $2, $3, 'high', '/settings/team', $4
     from memberships m where workspace_id = $1 and role in ('owner', 'admin') and is_live(m)
     on conflict do nothing`,
    [workspace_id, `${email} asks to join ${workspace.name}`, `By the link "${name}"`, `join ${workspace_id} ${email}`],
  )
}

/** Joins by a link, or asks to where an administrator decides. Asked again it says how things stand. */
export default edgeFunction(async ({ request, userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { code } = await readBody(request, v.object({ code: v.string() }))
  return asService(async (sql) => {
    const link = await findInviteLink(sql, code)
    if (!link) return { status: 'unknown' }
    const { workspace_id, workspace, welcome_video_url } = link
    const status = await join(sql, link, userId)
    return { status, workspace_id, workspace_name: workspace.name, slug: workspace.slug, welcome_video_url }
  })
})
