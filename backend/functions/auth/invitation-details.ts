/*
 * Finds an invitation by its token and answers with chosen fields of it, its workspace and its
 * inviter. Reading goes through asService, because the reader may not be signed in.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { findInvitation, invitationState } from './joining/invitations'

/** What an invitation offers and from whom, for whoever has its link, before they sign in. */
export default edgeFunction(async ({ request, asService }) => {
  const { invitation_token } = await readBody(request, v.object({ invitation_token: v.string() }))
  const invitation = await asService((sql) => findInvitation(sql, invitation_token))
  // An unknown token is an ordinary answer with a status, not an error, like the other states of
  // an invitation.
  if (!invitation) return { status: 'unknown' }
  const { email, role, custom_role, message, banner_url, expires_at, workspace, inviter } = invitation
  return {
    status: invitationState(invitation, new Date()),
    email,
    role: custom_role ?? role,
    message,
    banner_url,
    expires_at,
    workspace: { id: workspace.id, name: workspace.name, slug: workspace.slug, logo_url: workspace.logo_url },
    inviter: inviter && { display_name: inviter.display_name, email: inviter.email },
  }
})
