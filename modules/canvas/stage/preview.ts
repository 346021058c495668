import type { DesignStore } from '~/modules/canvas/document/designStore'
import { wayInContainer } from '~/modules/canvas/commands/moveElements'
import type { CanvasElement, ElementPatch, Point } from '~/modules/create/services/page/element'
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
  /** Moves elements together by a way on the page. */
  move: (elementIds: string[], way: Point) => void
  /** The nodes that move with these elements: all shapes of a shared drawing move as one. */
  carriersOf: (elementIds: string[]) => ElementNode[]
  /** How far all of these are moved together; nothing while something else happens to them. */
  wayOf: (elementIds: string[]) => Point | undefined
  clear: () => void
  isRunning: () => boolean
}

type Carrier = { node: ElementNode; elementId: string }
type Carried = { ids: string[]; known: Set<string>; carriers: Carrier[]; way: Point }

/** With more elements than these all nodes are looked up at once. */
const few = 20
const nowhere: Point = { x: 0, y: 0 }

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
  let carried: Carried | undefined

  function lookUpAll(): void {
    for (const node of root()?.querySelectorAll<ElementNode>('[data-element-id]') ?? []) {
      nodes.set(node.dataset.elementId ?? '', node)
    }
  }

  function carry(ids: string[]): Carried {
    if (carried?.ids === ids) return carried
    if (ids.length > few) lookUpAll()
    const moved = ids.flatMap((elementId): Carrier[] => {
      const node = nodeOf(elementId)
      return node ? [{ node, elementId }] : []
    })
    const counts = new Map<Element | null, number>()
    const drawingOf = ({ node }: Carrier) => (node instanceof SVGElement ? node.parentElement : null)
    for (const carrier of moved) counts.set(drawingOf(carrier), (counts.get(drawingOf(carrier)) ?? 0) + 1)
    const carriers = new Map<Element, Carrier>()
    for (const carrier of moved) {
      const drawing = drawingOf(carrier)
      const isWhole = drawing instanceof SVGElement && drawing.childElementCount === counts.get(drawing)
      const node = isWhole ? drawing : carrier.node
      if (!carriers.has(node)) carriers.set(node, { ...carrier, node })
    }
    carried = { ids, known: new Set(ids), carriers: [...carriers.values()], way: nowhere }
    return carried
  }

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
    move(elementIds, way) {
      const { carriers } = carry(elementIds)
      carried = { ...carry(elementIds), way }
      for (const { node, elementId } of carriers) {
        const { x, y } = wayInContainer(store, elementId, way)
        node.style.translate = `${x}px ${y}px`
      }
    },
    carriersOf: (elementIds) => carry(elementIds).carriers.map(({ node }) => node),
    wayOf(elementIds) {
      if (patches.size) return undefined
      if (!carried) return nowhere
      return carried.ids === elementIds ? carried.way : undefined
    },
    find(elementId) {
      const element = store.find(elementId)
      const patch = patches.get(elementId)
      if (!element) return undefined
      if (patch) return { ...element, ...patch }
      if (!carried?.known.has(elementId)) return element
      const { x, y } = wayInContainer(store, elementId, carried.way)
      return { ...element, x: (element.x ?? 0) + x, y: (element.y ?? 0) + y }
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
      for (const { node } of carried?.carriers ?? []) node.style.translate = ''
      carried = undefined
      patches.clear()
      nodes.clear()
    },
    isRunning: () => patches.size > 0 || !!carried,
  }
}
