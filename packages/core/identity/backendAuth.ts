import type { Session, User } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'

export type BackendAuth = {
  user: User | null
  session: Session | null
  /** Until the browser has been asked for a session. */
  loading: boolean
  isAuthenticated: boolean
}

let state: BackendAuth = { user: null, session: null, loading: true, isAuthenticated: false }
const listeners = new Set<() => void>()

backendClient.auth.onAuthStateChange((_event, session) => {
  // A renewed token brings the same person again; screens need not notice.
  const isSame = session && session.user.id === state.user?.id && session.user.updated_at === state.user.updated_at
  const user = isSame ? state.user : (session?.user ?? null)
  state = { user, session, loading: false, isAuthenticated: user !== null }
  listeners.forEach((listener) => listener())
})

export const readBackendAuth = (): BackendAuth => state

export function onBackendAuthChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
