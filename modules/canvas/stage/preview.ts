import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { elementMatrix, identity, invert, multiply } from '~/modules/canvas/document/geometry'
import { elementTransform } from '~/modules/create/services/paint/elementBoxStyle'

/** The box of an element, or a shape in a drawing that it shares. */
export type ElementNode = HTMLElement | SVGElement

export type Preview = {
  /** Shows elements as a change would leave them, without changing the design or drawing anything again. */
  show: (elementId: string, patch: ElementPatch) => void
  /** An element as it is seen now. */
  find: (elementId: string) => CanvasElement | undefined
  nodeOf: (elementId: string) => ElementNode | undefined
  clear: () => void
  isRunning: () => boolean
}

/** A shape in a shared drawing as the box of a patch would show it: turned and stretched from where it is drawn. */
function shapeTransform(element: CanvasElement, patch: ElementPatch): string {
  const { x = 0, y = 0, width = 0, height = 0 } = element
  const next = { ...element, ...patch, x: 0, y: 0 }
  const stretched = { ...identity, a: (next.width ?? 0) / (width || 1), d: (next.height ?? 0) / (height || 1) }
  const place = { ...identity, e: x, f: y }
  const { a, b, c, d, e, f } = multiply(multiply(place, multiply(elementMatrix(next), stretched)), invert(place))
  return `matrix(${[a, b, c, d, e, f].map((value) => Number(value.toFixed(6))).join()})`
}

/**
 * What a gesture does before the pointer lets go is written on the boxes alone: as a way, which costs no layout, and as
 * a size where the box is resized.
 */
export function createPreview(store: DesignStore, root: () => HTMLElement | null): Preview {
  const patches = new Map<string, ElementPatch>()
  const nodes = new Map<string, ElementNode>()

  function nodeOf(elementId: string): ElementNode | undefined {
    const known = nodes.get(elementId)
    if (known?.isConnected) return known
    const node = root()?.querySelector<ElementNode>(`[data-element-id="${CSS.escape(elementId)}"]`)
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
      const isShape = node instanceof SVGElement
      if (isShape && Object.keys(patch).some((field) => field !== 'x' && field !== 'y'))
        node.style.transform = shapeTransform(element, patch)
      if (isShape) return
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
        if (node instanceof SVGElement) {
          node.style.transform = ''
          continue
        }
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
