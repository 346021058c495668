import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { currentBrand, pageBrand } from '~/packages/core/brand/brandName'
import { buildSettings } from '~/packages/core/buildSettings'
import { backendClient } from '~/packages/db/backendClient'
import { clearIdentityCookies, clearOmnarSession } from '~/packages/db/sessionStore'
import { localText, tabText } from '~/packages/db/textStore'
import { logPlatformUserActivity } from '~/packages/core/activity/auditLogs'
import { clearAppTokens } from './appTokens'
import { clearPersonalData, markSignedOut } from './browserData'
import { logAuthEvent } from './logAuthEvent'

let isSigningOut = false
const listeners = new Set<() => void>()

/** True while signing out runs; nothing else may then lead to the sign-in page. */
export const isLoggingOut = (): boolean => isSigningOut

export function onLoggingOut(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Forgets the person in this browser. Changes they made offline stay until they come back. */
export function clearAllSessionData(): Promise<void> {
  clearOmnarSession()
  clearIdentityCookies()
  clearAppTokens()
  // The backend client keeps its tokens when it cannot reach the server.
  for (const key of localText.keys().filter((name) => /^sb-.*-auth-token/.test(name))) localText.remove(key)
  const cleared = clearPersonalData(localText, tabText, globalThis.indexedDB)
  markSignedOut(localText, new Date())
  return cleared
}

/** The sign-in page of the brand that the person worked in. */
function startPage(): string {
  const brand = currentBrand()
  const { startPath } = buildSettings
  return brand === pageBrand() || startPath.includes('?')
    ? startPath
    : `${startPath}?brand=${encodeURIComponent(brand)}`
}

/** Signs out of this browser and leaves for the sign-in page, which starts afresh, or for another page for visitors. */
export async function signOut(nextPage: string = startPage()): Promise<void> {
  isSigningOut = true
  for (const listener of listeners) listener()
  logAuthEvent('user_sign_out', { intentional: true })
  markSignedOut(localText, new Date())
  // Signing out works without the server, too.
  const briefly = (work: Promise<unknown>[]) =>
    Promise.race([Promise.allSettled(work), new Promise((resolve) => setTimeout(resolve, 1500))])
  // While the server still knows who asks.
  const phone = isNativeShell() && import('~/packages/core/push/phonePush').then((file) => file.forgetPhone())
  await briefly([saveOpenWork(), ...(phone ? [phone] : [])])
  const kept = import('~/packages/core/offline/snapshots').then(({ forgetSnapshots, forgetSharedWork }) =>
    Promise.all([forgetSnapshots(), forgetSharedWork()]),
  )
  const notices = import('~/packages/core/push/subscribeBrowser').then((file) => file.unsubscribeBrowser())
  await briefly([recordSignOut(), backendClient.auth.signOut({ scope: 'local' }), kept, notices])
  await briefly([clearAllSessionData()])
  location.replace(nextPage)
}

async function recordSignOut(): Promise<void> {
  const { data } = await backendClient.auth.getSession()
  const user = data.session?.user
  if (!user) return
  const details = { email: user.email ?? null }
  await logPlatformUserActivity(backendClient, { targetUserId: user.id, action: 'logout', details })
}
