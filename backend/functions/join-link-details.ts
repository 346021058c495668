import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { findInviteLink } from './joining/inviteLinks'

/** What a join link offers, for whoever has it, before they sign in. */
export default edgeFunction(async ({ request, asService }) => {
  const { code } = await readBody(request, v.object({ code: v.string() }))
  const link = await asService((sql) => findInviteLink(sql, code))
  if (!link) return { status: 'unknown' }
  const { workspace_id: id, workspace, role, require_approval, signup_heading, signup_subtext } = link
  return {
    status: 'open',
    role,
    require_approval: require_approval === true,
    signup_heading,
    signup_subtext,
    workspace: { id, name: workspace.name, slug: workspace.slug, logo_url: workspace.logo_url },
  }
})
