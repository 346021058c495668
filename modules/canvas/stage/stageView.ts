import type { Guide } from '~/shared/drawing/page/designPage'
import type { Box, Point } from '~/shared/drawing/page/element'
import type { PathNode } from '~/shared/drawing/vectors/paths/pathNodes'
import { unionOf } from '~/shared/drawing/vectors/geometry'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { Brush } from '~/modules/canvas/tools/brush'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createElementBoxes, type PageBoxes } from './elementBoxes'
import { fitAll, openAll } from './endlessView'
import { createPreview, type Preview } from './preview'
import type { PointEditing } from './points/pointEditing'
import type { GuideLine } from './snapping'
import { elementsAt } from './targets'
import { createVisibleElements, createVisiblePieces, type VisibleElements, type VisiblePieces } from './visibleElements'

/** What the running gesture draws over the page. */
export type StageMarks = {
  guides: GuideLine[]
  area?: Box
  /** The area becomes a text. */
  isText?: boolean
  line?: { from: Point; to: Point; isMeasure: boolean; isArrow?: boolean }
  /** A path that is being drawn, or the outline of what it will choose. */
  path?: { nodes: PathNode[]; isClosed: boolean; brush?: Brush }
  /** A stroke that is being drawn, piece by piece. */
  stroke?: { pieces: string[]; brush: Brush }
  hoveredId?: string
  /** Moved over a container below them on the page: they are seen above it. */
  raisedIds?: string[]
  /** A copy of these is dragged away, and they are seen where they stay, too. */
  copiedIds?: string[]
  movedGuide?: Guide
  /** On the screen, where a click would add a point to the shape that is being edited. */
  newPoint?: Point
}

/** A page beside the open one, with its corner at a place of that one. */
export type Neighbour = Point & { pageId: string }

type ElementsAt = (target: EventTarget | null, world: Point) => string[]

export type StageView = {
  design: OpenDesign
  preview: Preview
  /** The same for what colleagues do before their pointer lets go. */
  theirPreview: Preview
  visible: VisibleElements
  visiblePieces: VisiblePieces
  /** What a board or a whiteboard shows around the open page; nothing elsewhere. */
  neighbours: Observable<Neighbour[]>
  marks: StageMarks
  /** While a path is drawn point by point: the last of them goes again. */
  takeBackPoint?: () => void
  /** While a shape is edited point by point. */
  pointEditing?: PointEditing
  /** Begins it; gives back how to end it. */
  editPoints: (editing: PointEditing) => () => void
  /** Of the page that is open. */
  boxes: () => PageBoxes
  /** The elements under the pointer, from the innermost to the one that lies on the page. */
  elementsAt: ElementsAt
  /** Where they have no boxes on the page, others know where they lie. Gives back how to end it. */
  findElements: (find: ElementsAt) => () => void
  /** Asks for the next frame: any number of calls in one frame draw once. */
  invalidate: () => void
  /** Calls back in every drawn frame, to place what lies over the page. */
  onFrame: (place: () => void) => () => void
  toScreen: (clientX: number, clientY: number) => Point
  toWorld: (clientX: number, clientY: number) => Point
  /** The part of the world that is seen: on phones a panel lies over the lower end of the view. */
  seen: () => Box
  /** The whole page in the middle of the view. */
  fit: () => void
  /** The same where somebody has just come; of a large whiteboard only as much as can be read. */
  open: () => void
  /** What is chosen, as large as it fits. */
  fitSelection: () => void
  focus: (area: Box) => void
  /** Moves no further than it takes to see an element. */
  reveal: (elementId: string) => void
  attach: (viewport: HTMLElement, page: HTMLElement) => () => void
}

/** After this long without movement the page is drawn sharp again. */
const restAfter = 160
/** And after this long, what is out of view is given up. */
const forgetAfter = 1500

/** The tool bar lies there. */
const aboveKeyboard = 72

export function createStageView(design: OpenDesign): StageView {
  const { camera, store, state } = design
  const boxesOf = createElementBoxes(store)
  const visible = createVisibleElements()
  const places = new Set<() => void>()
  let viewport: HTMLElement | undefined
  let page: HTMLElement | undefined
  let frame = 0
  let rest = 0
  let forgetting = 0
  let shown = ''
  /** Where the camera stood when it showed the whole page. */
  let whole = ''

  function moveByTransform(transform: string): void {
    if (!page || transform === shown) return
    shown = transform
    page.style.willChange = 'transform'
    page.style.transform = transform
    window.clearTimeout(forgetting)
    forgetting = window.setTimeout(visible.rest, forgetAfter)
    window.clearTimeout(rest)
    rest = window.setTimeout(() => {
      if (page) page.style.willChange = ''
    }, restAfter)
  }

  function draw(): void {
    frame = 0
    if (!viewport) return
    const isMoving = camera.update()
    const { zoom, panX, panY } = camera
    moveByTransform(`translate(${panX * zoom}px, ${panY * zoom}px) scale(${zoom})`)
    const { pageId, editingId, cell } = state.get()
    visible.follow(camera.worldInView(), zoom, boxesOf(pageId), [editingId ?? cell?.elementId])
    for (const place of places) place()
    if (isMoving) view.invalidate()
  }

  const standing = () => [camera.zoom, camera.panX, camera.panY].join()

  /** Where somebody writes: in a text, or in a table down to a row. */
  function writtenBox() {
    const { pageId, editingId, cell } = state.get()
    const box = boxesOf(pageId).boxOf(editingId ?? cell?.elementId ?? '')
    if (editingId || !cell || !box) return box
    const rows = store.find(cell.elementId)?.tableConfig?.cells.length
    return rows && { ...box, height: (box.height * (cell.row + 1)) / rows }
  }

  /** The keyboard of a phone must not cover what is written with it. */
  function showWriting(box: { x: number; y: number; height: number }): void {
    const hidden = camera.worldToScreen(box.x, box.y + box.height).y - camera.viewportHeight + aboveKeyboard
    if (hidden > 0) camera.setPan(camera.panX, camera.panY - hidden / camera.zoom)
  }

  /** The whole page stays whole; otherwise the middle of what is seen stays there. */
  function follow({ clientWidth, clientHeight }: HTMLElement): void {
    const { viewportWidth, viewportHeight, zoom, panX, panY } = camera
    const [wider, higher] = [clientWidth - viewportWidth, clientHeight - viewportHeight]
    if (!wider && !higher) return
    const isWhole = whole === standing()
    const { pageId, selectedIds } = state.get()
    const isEndless = !!store.page(pageId)?.isEndless
    camera.setViewport(clientWidth, clientHeight)
    const written = writtenBox()
    if (written) {
      showWriting(written)
      if (isWhole) whole = standing()
    } else if (isEndless) {
      // What was chosen has opened its properties, and must not lie below them.
      const area = unionOf(selectedIds.flatMap((id) => boxesOf(pageId).boxOf(id) ?? []))
      const hidden = area ? camera.worldToScreen(area.x + area.width, 0).x + 24 - clientWidth : 0
      if (hidden > 0 && hidden <= -wider) camera.setPan(camera.panX - hidden / camera.zoom, camera.panY)
    } else if (isWhole) view.fit()
    else camera.setPan(panX + wider / 2 / zoom, panY + higher / 2 / zoom)
  }

  const toScreen = (clientX: number, clientY: number) => {
    const { left = 0, top = 0 } = viewport?.getBoundingClientRect() ?? {}
    return { x: clientX - left, y: clientY - top }
  }

  const view: StageView = {
    design,
    visible,
    preview: createPreview(store, () => page ?? null),
    theirPreview: createPreview(store, () => page ?? null),
    visiblePieces: createVisiblePieces(store, visible),
    neighbours: createObservable<Neighbour[]>([]),
    marks: { guides: [] },
    boxes: () => boxesOf(state.get().pageId),
    elementsAt,
    findElements(find) {
      view.elementsAt = find
      return () => {
        view.elementsAt = elementsAt
      }
    },
    invalidate() {
      frame ||= requestAnimationFrame(draw)
    },
    onFrame(place) {
      places.add(place)
      view.invalidate()
      return () => places.delete(place)
    },
    toScreen,
    toWorld(clientX, clientY) {
      const point = toScreen(clientX, clientY)
      return camera.screenToWorld(point.x, point.y)
    },
    seen() {
      const box = camera.worldInView()
      const sheet = document.querySelector('[data-sheet="bottom"]')?.getBoundingClientRect()
      return sheet ? { ...box, height: Math.min(box.height, view.toWorld(0, sheet.top).y - box.y) } : box
    },
    fit() {
      const page = store.page(state.get().pageId)
      const { width = 0, height = 0 } = page ?? {}
      if (!width || !height || !viewport) return
      camera.setViewport(viewport.clientWidth, viewport.clientHeight)
      if (page?.isEndless) {
        fitAll(camera, page)
        whole = standing()
        draw()
        return
      }
      // Between two panels the stage of a laptop is as narrow as a phone, but the tool bar lies over it.
      const isSmall = innerWidth < 640
      camera.zoomToFit(0, 0, width, height, isSmall ? 16 : 64)
      // The tool bar lies over the lower edge; on the board the name of the page stands above it.
      if (!isSmall && !state.get().isBoard) camera.setPan(camera.panX, camera.panY - 28 / camera.zoom)
      whole = standing()
      draw()
    },
    open() {
      view.fit()
      const page = store.page(state.get().pageId)
      if (!page?.isEndless || !viewport) return
      openAll(camera, page)
      draw()
    },
    fitSelection() {
      const boxes = boxesOf(state.get().pageId)
      const area = unionOf(state.get().selectedIds.flatMap((id) => boxes.boxOf(id) ?? []))
      if (area) view.focus(area)
    },
    focus({ x, y, width, height }) {
      const { viewportWidth, viewportHeight } = camera
      const zoom = camera.clampZoom(Math.min(viewportWidth / width, viewportHeight / height, 1.5) * 0.9)
      camera.setState({
        zoom,
        panX: viewportWidth / 2 / zoom - (x + width / 2),
        panY: viewportHeight / 2 / zoom - (y + height / 2),
      })
    },
    reveal(elementId) {
      const box = boxesOf(state.get().pageId).boxOf(elementId)
      if (!box) return
      const { viewportWidth, viewportHeight, zoom, panX, panY } = camera
      const [start, end] = [
        camera.worldToScreen(box.x, box.y),
        camera.worldToScreen(box.x + box.width, box.y + box.height),
      ]
      const way = (from: number, to: number, most: number) => (from < 24 ? 24 - from : to > most ? most - to : 0)
      const [x, y] = [way(start.x, end.x, viewportWidth - 24), way(start.y, end.y, viewportHeight - aboveKeyboard)]
      if (x || y) camera.setPan(panX + x / zoom, panY + y / zoom)
    },
    editPoints(editing) {
      view.pointEditing = editing
      return () => {
        view.pointEditing = view.marks.newPoint = undefined
      }
    },
    attach(viewportNode, pageNode) {
      viewport = viewportNode
      page = pageNode
      shown = ''
      const stops = [
        camera.onChange(view.invalidate),
        store.pages.subscribe(view.invalidate),
        state.subscribe(view.invalidate),
      ]
      const observer = new ResizeObserver(() => {
        follow(viewportNode)
        view.invalidate()
      })
      observer.observe(viewportNode)
      view.invalidate()
      return () => {
        for (const stop of stops) stop()
        observer.disconnect()
        cancelAnimationFrame(frame)
        window.clearTimeout(rest)
        window.clearTimeout(forgetting)
        frame = 0
        viewport = page = undefined
      }
    },
  }
  return view
}
