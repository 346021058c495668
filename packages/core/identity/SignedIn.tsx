import { useEffect, useSyncExternalStore, type ReactNode } from 'react'
import { buildSettings } from '~/packages/core/buildSettings'
import { localText } from '~/packages/db/textStore'
import { onSessionChange } from '~/packages/db/sessionStore'
import { hasSignedOut } from './browserData'
import { hasLikelySession } from './hasLikelySession'
import { signInAddress } from './signInAddress'
import { isLoggingOut } from './signOut'

/** Shows pages of a signed-in person, and leaves them as soon as the sign-in ends, in this tab or another. */
export function SignedIn({ children }: { children: ReactNode }) {
  const isSignedIn = useSyncExternalStore(onSessionChange, hasLikelySession)
  useEffect(() => {
    if (isSignedIn || isLoggingOut()) return
    const address = hasSignedOut(localText)
      ? buildSettings.startPath
      : `${signInAddress(location)}&reason=session_expired`
    // A new page, so that nothing of this person stays in memory.
    location.replace(address)
  }, [isSignedIn])
  return isSignedIn ? children : null
}
