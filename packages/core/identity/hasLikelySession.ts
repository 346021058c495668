import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'
import { hasJustSignedOut } from './browserData'
import { storedBackendSession } from './storedBackendSession'

/** Whether the browser may be treated as signed in, answered at once and without the server. */
export function hasLikelySession(): boolean {
  if (hasJustSignedOut(localText, new Date())) return false
  return getOmnarSession() !== null || storedBackendSession() !== undefined
}
