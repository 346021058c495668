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

/** What a click means: the outermost element, or within an entered container one of its members. */
export function chosenAt(path: string[], enteredId: string | undefined): string | undefined {
  const entered = enteredId ? path.indexOf(enteredId) : -1
  return entered > 0 ? path[entered - 1] : path.at(-1)
}

/** The cell of a table under the pointer, or its first one; in a chart the first that holds no name. */
function cellAt(target: EventTarget | null, { tableConfig }: CanvasElement): { row: number; column: number } {
  const cell = target instanceof Element ? target.closest('td') : null
  const line = cell?.closest('tr')
  if (cell && line) return { row: line.rowIndex, column: cell.cellIndex }
  return tableConfig ? { row: 0, column: 0 } : { row: 1, column: 1 }
}

const isPicture = ({ type, imageSrc, src }: CanvasElement) => type === 'image' && !!(imageSrc || src)

/**
 * A double click goes one container further in, begins to write in a text or a cell, lets a picture be moved within its
 * frame, or shows the points of a shape.
 */
export function goIn(design: OpenDesign, path: string[], target: EventTarget | null = null): void {
  const { enteredId } = design.state.get()
  const id = chosenAt(path, enteredId)
  const element = id ? design.store.find(id) : undefined
  if (!element || element.locked) return
  const inner = path[path.indexOf(element.id) - 1]
  if (inner) design.select([inner], element.id)
  else if (element.type === 'text' || element.tableConfig || element.chartConfig) {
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
