import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Whether somebody has confirmed that the workspace can be reached at an address. */
export const workspaceEmailQuery = (workspaceId: string, email: string) =>
  backendQuery(['workspace-email', workspaceId, email.trim().toLowerCase()], () =>
    backendClient.rpc('is_workspace_email_confirmed', { p_workspace_id: workspaceId, p_email: email }),
  )

/** A code that was mailed and waits to be typed. */
export type PendingVerification = { email: string; expiresAt: string | undefined; lastRequestedAt: number }

const pause = 60_000

/** In how many seconds another code can be asked for. */
export const secondsToWait = (pending: PendingVerification | null, now: number): number =>
  pending ? Math.max(0, Math.min(60, Math.ceil((pending.lastRequestedAt + pause - now) / 1000))) : 0

/** Whether the code can still be typed. */
export const isCodeOpen = (pending: PendingVerification | null, email: string, now: number): boolean =>
  pending !== null &&
  pending.email === email.trim().toLowerCase() &&
  (pending.expiresAt === undefined || Date.parse(pending.expiresAt) > now)
