import type { DesignStore } from '~/modules/canvas/document/designStore'
import { wayInContainer } from '~/modules/canvas/commands/moveElements'
import { hasFollowers } from '~/shared/drawing/settling/settleChange'
import { type Patches, withFollowing } from '~/modules/canvas/document/withFollowing'
import { showConnector } from '~/shared/drawing/elements/connector/ConnectorDrawing'
import type { CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { identity, invert, multiply } from '~/shared/drawing/vectors/geometry'
import { elementTransform } from '~/shared/drawing/paint/elementBoxStyle'

/** The box of an element, or a shape in a drawing that it shares. */
export type ElementNode = HTMLElement | SVGElement

export type Preview = {
  /**
   * Shows elements as these changes, and no earlier ones, would leave them, with all that follows. Neither does the design
   * change, nor is anything drawn again.
   */
  show: (patches: Patches) => void
  /** The same where it is known what follows. */
  present: (patches: Patches) => void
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
  /** All that it shows, for those who look on. */
  shown: () => Patches
}

type Carried = { ids: string[]; known: Set<string>; carriers: ElementNode[]; way: Point }

/** With more elements than these all nodes are looked up at once. */
const few = 20
const nowhere: Point = { x: 0, y: 0 }

export const movedBy = (store: DesignStore, ids: string[], way: Point): Patches =>
  ids.map((id) => {
    const { x = 0, y = 0 } = store.find(id) ?? {}
    const inner = wayInContainer(store, id, way)
    return [id, { x: x + inner.x, y: y + inner.y }]
  })

/** How far the row of a shape was moved since it was drawn. */
function wayOfRow({ parentElement }: ElementNode): Point {
  const [, x, y] = /\((\S+) (\S+)\)/.exec(parentElement?.getAttribute('transform') ?? '') ?? []
  return { x: Number(x ?? 0), y: Number(y ?? 0) }
}

/** A shape in a shared drawing as the box of a patch would show it: turned and stretched from where it is drawn. */
function shapeTransform(element: CanvasElement, patch: ElementPatch, row: Point): string {
  const { x = 0, y = 0, width = 0, height = 0 } = element
  const next = { ...element, ...patch, x: 0, y: 0 }
  const stretched = { ...identity, a: (next.width ?? 0) / (width || 1), d: (next.height ?? 0) / (height || 1) }
  const drawn = { ...identity, e: x - row.x, f: y - row.y }
  const { a, b, c, d, e, f } = multiply(multiply(drawn, multiply(elementMatrix(next), stretched)), invert(drawn))
  return `matrix(${[a, b, c, d, e, f].map((value) => Number(value.toFixed(6))).join()})`
}

/** What holds these nodes, where it holds nothing else. */
function holdersOf(moved: ElementNode[]): ElementNode[] {
  const drawingOf = (node: ElementNode) => (node instanceof SVGElement ? node.parentElement : null)
  const counts = new Map<Element | null, number>()
  for (const node of moved) counts.set(drawingOf(node), (counts.get(drawingOf(node)) ?? 0) + 1)
  const carriers = moved.map((node) => {
    const drawing = drawingOf(node)
    return drawing instanceof SVGElement && drawing.childElementCount === counts.get(drawing) ? drawing : node
  })
  return [...new Set(carriers)]
}

/** The nodes that carry others: a row of shapes, or all of a shared drawing, in place of each. */
const carriersOf = (moved: ElementNode[]) => holdersOf(holdersOf(moved))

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

  function nodeOf(elementId: string): ElementNode | undefined {
    const known = nodes.get(elementId)
    if (known?.isConnected) return known
    const node = root()?.querySelector<ElementNode>(`[data-element-id="${CSS.escape(elementId)}"]`)
    if (node) nodes.set(elementId, node)
    return node ?? undefined
  }

  function carry(ids: string[]): Carried {
    if (carried?.ids === ids) return carried
    putDown()
    if (ids.length > few) lookUpAll()
    const carriers = carriersOf(ids.flatMap((id) => nodeOf(id) ?? []))
    carried = { ids, known: new Set(ids), carriers, way: nowhere }
    return carried
  }

  function putDown(): void {
    for (const node of carried?.carriers ?? []) node.style.translate = ''
    carried = undefined
  }

  function showOne(elementId: string, patch: ElementPatch): void {
    const element = store.find(elementId)
    patches.set(elementId, patch)
    const node = nodeOf(elementId)
    if (!element || !node) return
    const { x = 0, y = 0 } = element
    node.style.translate = `${(patch.x ?? x) - x}px ${(patch.y ?? y) - y}px`
    if (node instanceof SVGElement) {
      const isMoved = Object.keys(patch).every((field) => field === 'x' || field === 'y')
      node.style.transform = isMoved ? '' : shapeTransform(element, patch, wayOfRow(node))
      return
    }
    if (patch.width !== undefined) node.style.width = `${patch.width}px`
    if (patch.height !== undefined) node.style.height = `${patch.height}px`
    const isTurned = ['rotation', 'skewX', 'skewY'].some((field) => field in patch)
    if (isTurned) node.style.transform = elementTransform({ ...element, ...patch }) ?? ''
    if (element.type === 'connector') showConnector(node, { ...element, ...patch })
  }

  /** React has written the new place meanwhile, or the old one still holds. */
  function putBack(elementId: string): void {
    const node = nodes.get(elementId)
    const element = store.find(elementId)
    patches.delete(elementId)
    if (!node?.isConnected || !element) return
    node.style.translate = ''
    node.style.transform = node instanceof SVGElement ? '' : (elementTransform(element) ?? '')
    if (node instanceof SVGElement) return
    node.style.width = element.width === undefined ? '' : `${element.width}px`
    node.style.height = element.height === undefined ? '' : `${element.height}px`
    if (element.type === 'connector') showConnector(node, element)
  }

  function present(patched: Patches): void {
    putDown()
    const shown = new Map(patched)
    for (const [id, old] of patches) {
      const patch = shown.get(id)
      if (!patch || Object.keys(old).some((field) => !(field in patch))) putBack(id)
    }
    for (const [id, patch] of shown) showOne(id, patch)
  }

  const show = (changes: Patches) => present(withFollowing(store, changes))

  return {
    nodeOf,
    show,
    present,
    move(ids, way) {
      if (hasFollowers(store.pages.get()) || ids.some((id) => store.find(id)?.parentId))
        return show(movedBy(store, ids, way))
      for (const id of patches.keys()) putBack(id)
      const now = carry(ids)
      now.way = way
      for (const node of now.carriers) node.style.translate = `${way.x}px ${way.y}px`
      return undefined
    },
    carriersOf: (ids) => carriersOf(ids.flatMap((id) => nodeOf(id) ?? [])),
    wayOf(ids) {
      if (patches.size) return undefined
      if (!carried) return nowhere
      return carried.ids === ids ? carried.way : undefined
    },
    find(elementId) {
      const element = store.find(elementId)
      const patch = patches.get(elementId)
      if (!element) return undefined
      if (patch) return { ...element, ...patch }
      if (!carried?.known.has(elementId)) return element
      return { ...element, x: (element.x ?? 0) + carried.way.x, y: (element.y ?? 0) + carried.way.y }
    },
    clear() {
      for (const id of patches.keys()) putBack(id)
      putDown()
      nodes.clear()
    },
    isRunning: () => patches.size > 0 || !!carried,
    shown: () => (carried ? movedBy(store, carried.ids, carried.way) : [...patches]),
  }
}
