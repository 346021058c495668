import { createContext, use, useSyncExternalStore } from 'react'
import { onSessionChange } from '~/packages/db/sessionStore'
import { getCurrentWorkspaceId } from './currentWorkspace'

/** A part of the page may stay in another workspace than the rest, as the chat may. Empty where it does not. */
export const OtherWorkspace = createContext('')

/** The workspace that the page as a whole works in. */
export const useMainWorkspaceId = (): string => useSyncExternalStore(onSessionChange, getCurrentWorkspaceId)

/** The workspace that the signed-in person works in. Inside the frame there always is one. */
export function useWorkspaceId(): string {
  const main = useMainWorkspaceId()
  return use(OtherWorkspace) || main
}
