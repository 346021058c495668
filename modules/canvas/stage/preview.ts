import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { elementTransform } from '~/modules/create/services/paint/elementBoxStyle'

export type Preview = {
  /** Shows elements as a change would leave them, without changing the design or drawing anything again. */
  show: (elementId: string, patch: ElementPatch) => void
  /** An element as it is seen now. */
  find: (elementId: string) => CanvasElement | undefined
  nodeOf: (elementId: string) => HTMLElement | undefined
  clear: () => void
  isRunning: () => boolean
}

/**
 * What a gesture does before the pointer lets go is written on the boxes alone: as a way, which costs no layout, and as
 * a size where the box is resized.
 */
export function createPreview(store: DesignStore, root: () => HTMLElement | null): Preview {
  const patches = new Map<string, ElementPatch>()
  const nodes = new Map<string, HTMLElement>()

  function nodeOf(elementId: string): HTMLElement | undefined {
    const known = nodes.get(elementId)
    if (known?.isConnected) return known
    const node = root()?.querySelector<HTMLElement>(`[data-element-id="${CSS.escape(elementId)}"]`)
    if (node) nodes.set(elementId, node)
    return node ?? undefined
  }

  return {
    nodeOf,
    show(elementId, patch) {
      const element = store.find(elementId)
      patches.set(elementId, patch)
      const node = nodeOf(elementId)
      if (!element || !node) return
      const { x = 0, y = 0 } = element
      node.style.translate = `${(patch.x ?? x) - x}px ${(patch.y ?? y) - y}px`
      if (patch.width !== undefined) node.style.width = `${patch.width}px`
      if (patch.height !== undefined) node.style.height = `${patch.height}px`
      const isTurned = ['rotation', 'skewX', 'skewY'].some((field) => field in patch)
      if (isTurned) node.style.transform = elementTransform({ ...element, ...patch }) ?? ''
    },
    find(elementId) {
      const element = store.find(elementId)
      const patch = patches.get(elementId)
      return element && patch ? { ...element, ...patch } : element
    },
    clear() {
      for (const id of patches.keys()) {
        const node = nodes.get(id)
        const element = store.find(id)
        if (!node?.isConnected || !element) continue
        // React has written the new place meanwhile, or the old one still holds.
        node.style.translate = ''
        node.style.width = element.width === undefined ? '' : `${element.width}px`
        node.style.height = element.height === undefined ? '' : `${element.height}px`
        node.style.transform = elementTransform(element) ?? ''
      }
      patches.clear()
      nodes.clear()
    },
    isRunning: () => patches.size > 0,
  }
}
