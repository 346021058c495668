import { useSyncExternalStore } from 'react'

/** Where the frame has room for the small window of a call; the last one that appeared. */
const places: HTMLElement[] = []
const listeners = new Set<() => void>()
const tell = () => listeners.forEach((listener) => listener())

/** For the `ref` of such a place. */
export function offerPlace(element: HTMLElement | null): (() => void) | undefined {
  if (!element) return undefined
  places.push(element)
  tell()
  return () => {
    places.splice(places.indexOf(element), 1)
    tell()
  }
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useWindowPlace = () => useSyncExternalStore(follow, () => places.at(-1))
