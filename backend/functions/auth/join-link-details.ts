/*
 * Answers what a join link offers, without asking for a sign-in. The link is looked up first, and
 * only for a signed-in person is their standing towards its workspace added.
 */
import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { findInviteLink, standingOf } from './joining/inviteLinks'

/** What a join link offers, for whoever has it, before they sign in; and then how they stand to the workspace. */
export default edgeFunction(async ({ request, userId, asService }) => {
  const { code } = await readBody(request, v.object({ code: v.string() }))
  // Both lookups share one database step. Without a link or an account the second value is empty,
  // and the answer then says null.
  const [link, standing] = await asService(async (sql) => {
    const found = await findInviteLink(sql, code)
    const account = found && userId ? await accountById(sql, userId) : undefined
    return [found, found && account && (await standingOf(sql, found, account))] as const
  })
  // Also the answer for a link that is switched off or whose workspace is deleted, since
  // findInviteLink returns neither.
  if (!link) return { status: 'unknown' }
  const { workspace_id: id, workspace, role, require_approval, signup_heading, signup_subtext } = link
  return {
    status: 'open',
    standing: standing ?? null,
    role,
    require_approval: require_approval === true,
    signup_heading,
    signup_subtext,
    workspace: { id, name: workspace.name, slug: workspace.slug, logo_url: workspace.logo_url },
  }
})
