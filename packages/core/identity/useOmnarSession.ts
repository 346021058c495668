import { useEffect, useSyncExternalStore } from 'react'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'
import { isModulePath, isPublicPath } from './signInAddress'
import { redirectToLoginWithCallback } from './redirectToLogin'

/** Who is signed in. Outside the modules and the public pages a visitor is sent to the sign-in page. */
export function useOmnarSession() {
  const session = useSyncExternalStore(onSessionChange, getOmnarSession)
  const path = location.pathname
  const isOpen = isModulePath(path) || isPublicPath(path) || path === '/auth/sso-callback'
  const isMissing = !session && !isOpen
  useEffect(() => {
    if (isMissing) redirectToLoginWithCallback()
  }, [isMissing])
  return { session, loading: isMissing }
}
