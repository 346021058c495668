import { useSyncExternalStore } from 'react'

let films = 0
const listeners = new Set<() => void>()

function count(by: 1 | -1): void {
  films += by
  for (const listener of listeners) listener()
}

/** Called when a film of the screen begins. Answers what ends it. */
export function noteFilming(): () => void {
  count(1)
  return () => count(-1)
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whether this page films the screen just now, for what should not be seen there. */
export const useIsFilmed = (): boolean => useSyncExternalStore(subscribe, () => films > 0)
