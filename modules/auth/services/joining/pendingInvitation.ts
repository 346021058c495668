import { backendClient } from '~/packages/db/backendClient'
import { localText, tabText } from '~/packages/db/textStore'
import { forgetInvitationPath, invitationKey } from './invitationPath'
import type { JoinedWorkspace } from './joinedWorkspace'

const tokenKey = 'pending_invite_token'
const timeKey = 'pending_invite_token_at'
const lifetime = 600_000

/** Keeps the invitation that a person has said yes to, until they have signed in. */
export function keepPendingInvitation(token: string, now = new Date()): void {
  localText.set(tokenKey, token)
  localText.set(timeKey, String(now.getTime()))
}

function pendingToken(now: Date): string | null {
  const token = localText.get(tokenKey)
  if (token && now.getTime() - Number(localText.get(timeKey) ?? 0) < lifetime) return token
  const [path, query] = (localText.get(invitationKey) ?? '').split('?')
  return path === '/auth/accept-invite' ? new URLSearchParams(query).get('token') : null
}

/** Fetched only now: few who sign in come by an invitation. */
async function settleIn(joined: JoinedWorkspace & { status: string }): Promise<void> {
  const [{ prepareWelcome }, { enterNewWorkspace }] = await Promise.all([
    import('./joinedWorkspace'),
    import('./enterNewWorkspace'),
  ])
  if (joined.status === 'ok') prepareWelcome(joined)
  await enterNewWorkspace(joined.workspace_id)
}

/** Joins the workspace that the person had said yes to. What fails stays for the invitation's own page. */
export async function acceptPendingInvitation(now = new Date()): Promise<boolean> {
  const invitation_token = pendingToken(now)
  if (!invitation_token) return false
  const { data, error } = await backendClient.functions.invoke('accept-invitation', { body: { invitation_token } })
  if (error || !['ok', 'accepted'].includes(data?.status)) return false
  await settleIn(data)
  forgetInvitationPath(tabText, localText)
  localText.remove(tokenKey)
  localText.remove(timeKey)
  return true
}
