import { useSyncExternalStore } from 'react'
import { onBackendAuthChange, readBackendAuth } from './backendAuth'

/** The backend's sign-in with its tokens. Most screens only need `useAuthUser`. */
export function useBackendAuth() {
  return useSyncExternalStore(onBackendAuthChange, readBackendAuth)
}
