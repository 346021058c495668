import { useSyncExternalStore } from 'react'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { onSessionChange } from '~/packages/db/sessionStore'

const readAtBuild = () => false

/** Whether the reader is signed in. What the build writes is for all others, and changes once the page has its scripts. */
export const useHasSession = (): boolean => useSyncExternalStore(onSessionChange, hasLikelySession, readAtBuild)
