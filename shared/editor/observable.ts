import { useSyncExternalStore } from 'react'

export type Observable<T> = {
  get: () => T
  set: (value: T) => void
  subscribe: (listener: () => void) => () => void
}

/** A value outside of React that tells when it changes. */
export function createObservable<T>(value: T): Observable<T> {
  let current = value
  const listeners = new Set<() => void>()
  return {
    get: () => current,
    set(next) {
      if (Object.is(next, current)) return
      current = next
      for (const listener of listeners) listener()
    },
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

export function useObservable<T>(observable: Observable<T>): T {
  return useSyncExternalStore(observable.subscribe, observable.get)
}

/** Draws again when what is chosen of the value changes: choose parts that stay the same object. */
export function usePart<T, Part>(observable: Observable<T>, choose: (value: T) => Part): Part {
  return useSyncExternalStore(observable.subscribe, () => choose(observable.get()))
}
