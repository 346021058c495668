import { createContext, useSyncExternalStore } from 'react'

const listeners = new Set<() => void>()
let isOpen = false

/** The sheet of news lies over any page, and is opened and closed from several places. */
export function setCatchUpOpen(next: boolean): void {
  isOpen = next
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Whether mentions of the chat stand beside the news, as in the dock: they are left out there, or they would stand twice. */
export const MentionsStandBelow = createContext(false)

export const useCatchUpOpen = () => useSyncExternalStore(subscribe, () => isOpen)
