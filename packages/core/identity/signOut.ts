import { backendClient } from '~/packages/db/backendClient'
import { clearIdentityCookies, clearOmnarSession } from '~/packages/db/sessionStore'
import { localText, tabText } from '~/packages/db/textStore'
import { clearAppTokens } from './appTokens'
import { clearPersonalData, markSignedOut } from './browserData'

let isSigningOut = false

/** True while signing out runs; nothing else may then lead to the sign-in page. */
export const isLoggingOut = (): boolean => isSigningOut

/** Forgets the person in this browser. Changes they made offline stay until they come back. */
export function clearAllSessionData(): void {
  clearOmnarSession()
  clearIdentityCookies()
  clearAppTokens()
  // The backend client keeps its tokens when it cannot reach the server.
  for (const key of localText.keys().filter((name) => /^sb-.*-auth-token/.test(name))) localText.remove(key)
  clearPersonalData(localText, tabText, globalThis.indexedDB)
  markSignedOut(localText, new Date())
}

/** Signs out of this browser and leaves for the sign-in page, which starts afresh. */
export async function signOut(): Promise<void> {
  isSigningOut = true
  markSignedOut(localText, new Date())
  await backendClient.auth.signOut({ scope: 'local' }).catch(() => undefined)
  clearAllSessionData()
  location.replace('/auth/login')
}
