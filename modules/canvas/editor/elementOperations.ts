import { addElements, removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import type { Box, CanvasElement, ElementPatch, ElementType, Point } from '~/shared/drawing/page/element'
import { readableThere } from '~/modules/canvas/colors/readableThere'
import type { Change } from '~/modules/canvas/document/designStore'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'
import { movementOf, pageMovements } from '~/shared/drawing/motion/pageMotion'
import { playAnimation } from '~/shared/drawing/motion/playAnimation'
import { putInto } from '~/modules/canvas/stage/putInto'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { ink } from '~/modules/canvas/tools/newElements'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { text } from '~/packages/core/text'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'

const visibilityLabel = text('editor:history.visibility', 'Show or hide')
const lockLabel = text('editor:history.lock', 'Lock')
const renameLabel = text('editor:history.renameLayer', 'Rename layer')
const styleLabel = text('editor:history.characterStyle', 'Character style')
const colorLabel = text('editor:history.color', 'Color')

const characterFields = [
  ...(['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'fontStretch', 'fill', 'letterSpacing'] as const),
  ...(['textDecoration', 'underlineStyle', 'textTransform', 'fontVariantCaps'] as const),
  ...(['textBackgroundColor', 'highlightPadding', 'highlightRadius'] as const),
]
/** Where it was dropped it also lies over others. */
export type Place = { pageId: string; middle: Point; isExact?: boolean }

/** What panels for all editors carry is a place only to the editor that gave it to them. */
export const isPlace = (place: unknown): place is Place =>
  typeof place === 'object' && place !== null && 'pageId' in place

export type CharacterStyle = Pick<ElementPatch, (typeof characterFields)[number]>

/** Where something new goes. */
function placesOf(view: StageView) {
  const { store, state } = view.design
  const pageId = () => state.get().pageId

  /** The open page, by which new elements get their size. */
  function pageBox(): Box {
    const { width = 0, height = 0 } = store.page(pageId()) ?? {}
    return { x: 0, y: 0, width, height }
  }

  /** The middle of what is seen of the page, so that something new is never out of sight. */
  function middleInView(): Point {
    const { width, height } = pageBox()
    const seen = view.seen()
    if (store.page(pageId())?.isEndless) return { x: seen.x + seen.width / 2, y: seen.y + seen.height / 2 }
    const middle = (start: number, size: number, most: number) => {
      const [from, to] = [Math.max(0, start), Math.min(most, start + size)]
      return from < to ? (from + to) / 2 : most / 2
    }
    return { x: middle(seen.x, seen.width, width), y: middle(seen.y, seen.height, height) }
  }

  /** Where something new goes now. What takes a while asks for it when it begins: the person may turn the page meanwhile. */
  const placeNow = (at?: Point): Place => ({
    pageId: pageId(),
    middle: at ?? middleInView(),
    isExact: at !== undefined,
  })

  /** The same place, or so far beside it that what was put there before is seen. */
  function besideOthers({ pageId: id, middle, isExact }: Place): Point {
    if (isExact) return middle
    const { elements = [], width = 0, height = 0 } = store.page(id) ?? {}
    const step = Math.max(1, Math.round(Math.min(width, height) / 40))
    const isTaken = elements.some(
      ({ x = 0, y = 0, width: wide = 0, height: high = 0, parentId }) =>
        !parentId && Math.hypot(x + wide / 2 - middle.x, y + high / 2 - middle.y) < step / 2,
    )
    return isTaken ? besideOthers({ pageId: id, middle: { x: middle.x + step, y: middle.y + step } }) : middle
  }

  /** Below the texts that a new one would cover, where the page has room there. */
  function belowTexts({ pageId: id, middle, isExact }: Place, width: number, height: number): Point | undefined {
    const page = store.page(id)
    if (isExact || !page || page.isEndless) return undefined
    const start = middle.y - height / 2
    const texts = page.elements.filter(({ type, parentId }) => type === 'text' && !parentId)
    const top = texts
      .toSorted((one, other) => (one.y ?? 0) - (other.y ?? 0))
      .reduce((y, { x = 0, y: from = 0, width: wide = 0, height: high = 0 }) => {
        const isBeside = Math.abs(x + wide / 2 - middle.x) >= (wide + width) / 2
        return isBeside || from >= y + height || from + high <= y ? y : from + high + height / 4
      }, start)
    return top > start && top + height <= page.height ? { x: middle.x, y: top + height / 2 } : undefined
  }

  return { pageBox, middleInView, placeNow, besideOthers, belowTexts }
}

/** What panels and tools do with elements. On an open canvas they lie in the frame that is there. */
export function elementOperations(view: StageView, isOpenCanvas = false) {
  const { design } = view
  const { store, state } = design
  const pageId = () => state.get().pageId

  const { pageBox, middleInView, placeNow, besideOthers, belowTexts } = placesOf(view)

  function intoFrame(element: CanvasElement): CanvasElement {
    const { x = 0, y = 0, width = 0, height = 0, parentId, type } = element
    if (parentId || ['frame', 'section', 'connector'].includes(type)) return element
    return putInto(view, element, { x: x + width / 2, y: y + height / 2 })
  }

  function add(elements: CanvasElement[], page = pageId()): boolean {
    const roots = elements.filter(({ parentId }) => !parentId).map(({ id }) => id)
    const placed = isOpenCanvas ? elements.map(intoFrame) : elements
    goOnAtStage()
    return design.run(addElements(page, placed), page === pageId() ? roots : undefined)
  }

  /** In the middle of what is in view, where the fields name no other place. */
  function newAt(type: ElementType, fields: ElementPatch, to: Place): CanvasElement {
    const { width = 0, height = 0 } = fields
    const middle = (type === 'text' && belowTexts(to, width, height)) || besideOthers(to)
    const place = { x: Math.round(middle.x - width / 2), y: Math.round(middle.y - height / 2) }
    const page = store.page(to.pageId)
    const placed = { ...place, ...fields, type, id: crypto.randomUUID() }
    const added = page ? readableThere(placed, page, store.find, state.get().brandColors) : placed
    // On a whiteboard words follow the ground, which may be dark.
    if (added.fill === ink && !isOpenCanvas && page?.isEndless) delete added.fill
    return added
  }

  /** Wherever the elements lie. */
  function changeOn(ids: string[], make: (page: string) => Change): boolean {
    const elements = new Set(ids.map(store.find))
    const pages = store.pages.get().filter((page) => page.elements.some((element) => elements.has(element)))
    const [first, ...others] = pages.map(({ id }) => make(id))
    return design.run(first && { ...first, actions: [first, ...others].flatMap(({ actions }) => actions) })
  }
  const guardedDeleteElements = (ids: string[]) => changeOn(ids, (page) => removeElements(store, page, ids))

  return {
    pageBox,
    intoFrame,
    middleInView,
    placeNow,
    addElements: (elements: CanvasElement[]) => add(elements),
    guardedAddElement(type: ElementType, fields: ElementPatch, to = placeNow()): CanvasElement | undefined {
      design.commitInteraction()
      const added = newAt(type, fields, to)
      return add([added], to.pageId) ? added : undefined
    },
    /**
     * Adds a text or a table in which somebody writes at once: what is written belongs to the same step of undo. All words are chosen, so
     * that the first letter takes their place, unless a `caret` says behind which one the writing begins.
     */
    addToWrite(type: 'text' | 'table', fields: ElementPatch, to = placeNow(), caret?: number): void {
      design.commitInteraction()
      const added = newAt(type, fields, to)
      const { id } = added
      goOnAtStage()
      design.runLive(addElements(to.pageId, [isOpenCanvas ? intoFrame(added) : added]))
      if (to.pageId !== pageId() || !store.find(id)) return design.settle()
      const writing = type === 'table' ? { cell: { elementId: id, row: 0, column: 0 } } : { editingId: id, caret }
      return design.update({ selectedIds: [id], enteredId: undefined, tool: 'select', ...writing })
    },
    /** Several elements with the middle of all at a place, or wherever there is room. */
    addTogether(elements: CanvasElement[], to: Place, at = besideOthers(to)): boolean {
      design.commitInteraction()
      const roots = elements.filter(({ parentId }) => !parentId)
      const box = unionOf(roots.map((root) => boxAfter(elementMatrix(root), root.width ?? 0, root.height ?? 0)))
      if (!box) return false
      const way = { x: Math.round(at.x - box.width / 2) - box.x, y: Math.round(at.y - box.height / 2) - box.y }
      const placed = elements.map((element) =>
        element.parentId ? element : { ...element, x: (element.x ?? 0) + way.x, y: (element.y ?? 0) + way.y },
      )
      return add(placed, to.pageId)
    },
    guardedUpdateElement: (id: string, fields: ElementPatch) =>
      changeOn([id], (page) => updateElements(store, page, [id], fields)),
    /** Shows on the stage how elements come in; without any, all of the open page. */
    handlePlayAnimationPreview(ids?: string[]) {
      const page = store.page(pageId())
      if (!page) return
      // Some alone don't wait for their turn.
      const playing = ids
        ? ids.map((id) => ({ id, animation: movementOf(store.find(id) ?? { id, type: 'group' }, page) }))
        : pageMovements(page)
      for (const { id, animation } of playing) {
        const box = document.querySelector<HTMLElement>(`[role="application"] [data-element-id="${CSS.escape(id)}"]`)
        if (box && animation) playAnimation(box, animation)
      }
    },
    /** The same fields of elements on any pages, as one step. */
    updateAnywhere: (ids: string[], fields: ElementPatch) =>
      changeOn(ids, (page) => updateElements(store, page, ids, fields)),
    /** Without a name it is called by what it says or is. */
    renameElement(id: string, name: string) {
      const fields = name.trim() ? { name: name.trim(), isNamed: true } : { name: undefined, isNamed: undefined }
      return changeOn([id], (page) => updateElements(store, page, [id], fields, renameLabel))
    },
    guardedDeleteElements,
    deleteElements: guardedDeleteElements,
    guardedToggleLock(...ids: string[]) {
      const locked = !ids.every((id) => store.find(id)?.locked) || undefined
      changeOn(ids, (page) => updateElements(store, page, ids, { locked }, lockLabel))
    },
    toggleVisibility(...ids: string[]) {
      const visible = ids.every((id) => store.find(id)?.visible === false) ? undefined : false
      changeOn(ids, (page) => updateElements(store, page, ids, { visible }, visibilityLabel))
    },
    /** Begins to write in a text, at the latest when it is there. */
    setPendingEditTextId(id: string) {
      const write = () => design.update({ selectedIds: [id], editingId: id, tool: 'select' })
      if (store.find(id)) return write()
      const stop = store.subscribeElement(id, () => {
        stop()
        write()
      })
      return undefined
    },
    onApplyCharacterStyle(style: CharacterStyle) {
      const given = characterFields.filter((field) => style[field] !== undefined)
      const look = Object.fromEntries(given.map((field) => [field, style[field]]))
      const ids = state.get().selectedIds.filter((id) => store.find(id)?.type === 'text')
      design.run(updateElements(store, pageId(), ids, (element) => textPatch(element, look), styleLabel))
    },
    /** Paints what is chosen. */
    handleApplyBrandColor(color: string) {
      const ids = state.get().selectedIds.filter((id) => !store.find(id)?.locked)
      design.run(updateElements(store, pageId(), ids, (element) => textPatch(element, { fill: color }), colorLabel))
    },
  }
}
