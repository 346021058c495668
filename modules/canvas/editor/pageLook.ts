import { useCallback, useSyncExternalStore } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { OpenDesign } from './openDesign'

/** What a page looks like in other colours. It gives the same page again for the same one. */
export type PageLook = (page: DesignPage) => DesignPage

/** Each page is worked out once, and when it is seen. */
export function onceForEach(look: PageLook): PageLook {
  const known = new WeakMap<DesignPage, DesignPage>()
  return (page) => {
    const before = known.get(page)
    if (before) return before
    const made = look(page)
    known.set(page, made)
    return made
  }
}

const indices = new WeakMap<DesignPage, Map<string, CanvasElement>>()

function elementsOf(page: DesignPage): Map<string, CanvasElement> {
  const index = indices.get(page) ?? new Map(page.elements.map((element) => [element.id, element]))
  indices.set(page, index)
  return index
}

/** An element as it is to be seen now. What is being written stays as it is: its words are read from the page. */
export function seenElement({ store, state, pageLook }: OpenDesign, pageId: string, id: string) {
  const [element, look] = [store.find(id), pageLook.get()]
  if (!look || !element) return element
  const [page, { editingId, cell }] = [store.page(pageId), state.get()]
  if (!page || id === editingId || id === cell?.elementId) return element
  return elementsOf(look(page)).get(id) ?? element
}

/** Wakes when this element changes or is shown in other colours, and for no other. */
export function useSeenElement(design: OpenDesign, pageId: string, id: string): CanvasElement | undefined {
  const subscribe = useCallback(
    (wake: () => void) => {
      const stops = [design.store.subscribeElement(id, wake), design.pageLook.subscribe(wake)]
      return () => stops.forEach((stop) => stop())
    },
    [design, id],
  )
  return useSyncExternalStore(subscribe, () => seenElement(design, pageId, id))
}
