/*
 * Ties a component to one element of the store through React's external store hook, and gives
 * undefined while the store finds none.
 */
import { useCallback, useSyncExternalStore } from 'react'
import type { DesignStore } from './designStore'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** Wakes when this element changes, and for no other. */
export function useElement(store: DesignStore, elementId: string): CanvasElement | undefined {
  // Kept between renders, since React subscribes anew whenever it is handed another function.
  const subscribe = useCallback((wake: () => void) => store.subscribeElement(elementId, wake), [store, elementId])
  return useSyncExternalStore(subscribe, () => store.find(elementId))
}
