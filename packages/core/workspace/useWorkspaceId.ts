import { useSyncExternalStore } from 'react'
import { onSessionChange } from '~/packages/db/sessionStore'
import { getCurrentWorkspaceId } from './currentWorkspace'

/** The workspace that the signed-in person works in. Inside the frame there always is one. */
export function useWorkspaceId(): string {
  return useSyncExternalStore(onSessionChange, getCurrentWorkspaceId)
}
