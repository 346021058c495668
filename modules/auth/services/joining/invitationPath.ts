import type { TextStore } from '~/packages/db/textStore'

const prefixes = [
  '/auth/join/',
  '/auth/accept-invite',
  '/auth/accept-po-invite',
  '/join/',
  '/accept-invite',
  '/accept-po-invite',
]

export const isInvitationPath = (path: string | null | undefined): path is string =>
  prefixes.some((prefix) => path?.startsWith(prefix))

export const invitationKey = 'invitation_redirect'

/** Keeps the way back while a person signs in; an invitation also for a mailed link that opens in another tab. */
export function keepInvitationPath(path: string | null, tab: TextStore, local: TextStore): void {
  if (!path?.startsWith('/')) return
  tab.set(invitationKey, path)
  if (isInvitationPath(path)) local.set(invitationKey, path)
}

/** The invitation to go on with: the one in the address, else one that was opened before the sign-in. */
export function pendingInvitationPath(
  redirect: string | null | undefined,
  tab: TextStore,
  local: TextStore,
): string | undefined {
  return [redirect, tab.get(invitationKey), local.get(invitationKey)].find(isInvitationPath)
}

/** It leads to the invitation once: who then decides against it is not sent there again. */
export function forgetInvitationPath(tab: TextStore, local: TextStore): void {
  tab.remove(invitationKey)
  local.remove(invitationKey)
}

/** Addresses are the same however they are written. */
export const isSameAddress = (one: string | undefined, other: string): boolean =>
  one?.toLowerCase() === other.toLowerCase()
