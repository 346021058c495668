import { useSyncExternalStore } from 'react'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'

const readUserId = () => getOmnarSession()?.user_id ?? ''

/** The signed-in person's id, known at once; empty when signed out. */
export function useUserId(): string {
  return useSyncExternalStore(onSessionChange, readUserId)
}
