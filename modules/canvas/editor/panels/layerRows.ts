import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement } from '~/shared/drawing/page/element'

export type LayerRow = { element: CanvasElement; depth: number; isOpen?: boolean }

/** The layers of a page as they are read: the uppermost first, members below their container while it is open. */
export function layerRows(store: DesignStore, pageId: string, openIds: ReadonlySet<string>): LayerRow[] {
  const rowsOf = (containerId: string | undefined, depth: number): LayerRow[] =>
    store
      .memberIds(pageId, containerId)
      .toReversed()
      .flatMap((id) => {
        const element = store.find(id)
        if (!element) return []
        const isOpen = store.memberIds(pageId, id).length ? openIds.has(id) : undefined
        return [{ element, depth, isOpen }, ...(isOpen ? rowsOf(id, depth + 1) : [])]
      })
  return rowsOf(undefined, 0)
}

/** A layer is called as somebody has called it, else by what can be read on it, even where it got a name when it was new. */
export const layerName = ({ text, name, type, isNamed }: CanvasElement): string =>
  (isNamed && name) || text?.replaceAll(/\s+/g, ' ').trim() || name || type
