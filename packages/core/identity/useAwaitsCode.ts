import { useSyncExternalStore } from 'react'
import { awaitsCode } from './awaitsCode'
import { onBackendAuthChange, readBackendAuth } from './backendAuth'
import { storedBackendSession } from './storedBackendSession'

function isWaiting(): boolean {
  const { session, loading } = readBackendAuth()
  return awaitsCode(loading ? storedBackendSession() : session)
}

/** Whether this browser's person still has to enter a code, known from the first moment of a page. */
export const useAwaitsCode = (): boolean => useSyncExternalStore(onBackendAuthChange, isWaiting)
