import { useSyncExternalStore } from 'react'
import type { LearningTab } from '~/shared/help/openHelp'

export type HelpState = {
  /** The question that the help was opened with; absent while it is closed. */
  ask?: { query: string }
  /** The open learning centre, and the guide that is read there. */
  learning?: { tab: LearningTab; guide?: string }
  /** Whether the frame has a place for the help beside the page. */
  hasDock: boolean
}

let state: HelpState = { hasDock: false }
const listeners = new Set<() => void>()

export function changeHelp(part: Partial<HelpState>): void {
  state = { ...state, ...part }
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** What of the help is open. The button, the dock and the host stand in different places of the frame. */
export const useHelpState = () => useSyncExternalStore(subscribe, () => state)
