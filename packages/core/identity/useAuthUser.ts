import { useSyncExternalStore } from 'react'
import { onBackendAuthChange, readBackendAuth } from './backendAuth'

const readUser = () => readBackendAuth().user
const isReading = () => readBackendAuth().loading

/** The signed-in person as the backend knows them. */
export function useAuthUser() {
  const user = useSyncExternalStore(onBackendAuthChange, readUser)
  const loading = useSyncExternalStore(onBackendAuthChange, isReading)
  return { user, loading, isAuthenticated: user !== null }
}
