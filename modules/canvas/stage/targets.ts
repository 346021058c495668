import type { CanvasElement } from '~/shared/drawing/page/element'
import { hasPoints } from '~/modules/canvas/document/shapePath'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'

/** The elements under the pointer, from the innermost to the one that lies on the page. */
export function elementsAt(target: EventTarget | null): string[] {
  const ids: string[] = []
  for (let node = target instanceof Element ? target : null; node; node = node.parentElement) {
    const id = node.getAttribute('data-element-id')
    if (id) ids.push(id)
  }
  return ids
}

/** Notes in a section, and stamps on a note, are chosen by themselves. */
export const isOpenContainer = (element: CanvasElement | undefined): boolean =>
  element?.type === 'section' || element?.type === 'sticky'

/** A frame that lies on a page without an edge is to others what a page is elsewhere: they are chosen by themselves. */
export function isScreen({ store, state }: OpenDesign, element: CanvasElement | undefined): boolean {
  if (element?.type !== 'frame' || !store.page(state.get().pageId)?.isEndless) return false
  const around = store.find(element.parentId ?? '')
  return !around || around.type === 'section'
}

/** What a click means: the outermost element, or within an entered container one of its members. */
export function chosenAt(design: OpenDesign, path: string[]): string | undefined {
  const { store, state } = design
  const { enteredId } = state.get()
  const entered = enteredId ? path.indexOf(enteredId) : -1
  if (entered > 0) return path[entered - 1]
  return path.findLast((id, depth) => {
    const element = store.find(id)
    return depth === 0 || !(isOpenContainer(element) || isScreen(design, element))
  })
}

/** The cell of a table under the pointer, or its first one; in a chart the first that holds no name. */
function cellAt(target: EventTarget | null, { tableConfig }: CanvasElement): { row: number; column: number } {
  const cell = target instanceof Element ? target.closest('td') : null
  const line = cell?.closest('tr')
  if (cell && line) return { row: line.rowIndex, column: cell.cellIndex }
  return tableConfig ? { row: 0, column: 0 } : { row: 1, column: 1 }
}

const shapes = new Set(['rectangle', 'circle', 'svg-path', 'shape'])

/** What has words without being a text: notes, the names of sections, and the shapes of a whiteboard. */
function isWritable({ store, state }: OpenDesign, element: CanvasElement): boolean {
  if (isOpenContainer(element)) return true
  return shapes.has(element.type) && element.text !== undefined && !!store.page(state.get().pageId)?.isEndless
}

const isPicture = ({ type, imageSrc, src }: CanvasElement) =>
  (type === 'image' || type === 'clip-frame') && !!(imageSrc || src)

/** A text whose words nobody has written yet. */
export const isWaiting = (element: CanvasElement | undefined): boolean => !!element?.hint && !element.text?.trim()

/**
 * A double click goes one container further in, begins to write in a text or a cell, lets a picture be moved within its
 * frame, or shows the points of a shape.
 */
export function goIn(design: OpenDesign, path: string[], target: EventTarget | null = null): void {
  const id = chosenAt(design, path)
  const element = id ? design.store.find(id) : undefined
  if (!element || element.locked) return
  const inner = path[path.indexOf(element.id) - 1]
  if (inner && !isOpenContainer(element) && !isScreen(design, element)) design.select([inner], element.id)
  else if (isWritable(design, element)) {
    if (design.allowed([element.id], 'editContent').length)
      design.update({ selectedIds: [element.id], editingId: element.id })
  } else if (element.type === 'text' || element.tableConfig || element.chartConfig) {
    if (!design.allowed([element.id], 'editContent').length) return
    const cell = element.type === 'text' ? undefined : { elementId: element.id, ...cellAt(target, element) }
    design.update({ selectedIds: [element.id], ...(cell ? { cell } : { editingId: element.id }) })
  } else if (isPicture(element)) {
    if (design.allowed([element.id], 'crop').length)
      design.update({ selectedIds: [element.id], croppingId: element.id })
  } else if (hasPoints(element) && design.may(element.id, 'resize'))
    design.update({ selectedIds: [element.id], shaping: { elementId: element.id } })
}

/** One step back: from writing to the text, from points to their shape, from a member to its container, from a selection to none. */
export function goOut(design: OpenDesign): boolean {
  const { editingId, shaping, croppingId, enteredId, selectedIds, tool } = design.state.get()
  if (editingId) {
    design.commitInteraction()
    return true
  }
  if (croppingId) {
    design.update({ croppingId: undefined })
    return true
  }
  if (shaping) {
    design.update({ shaping: undefined })
    return true
  }
  if (tool !== 'select') {
    design.update({ tool: 'select' })
    return true
  }
  if (enteredId) {
    design.select([enteredId], design.store.find(enteredId)?.parentId)
    return true
  }
  if (!selectedIds.length) return false
  design.select([])
  return true
}
