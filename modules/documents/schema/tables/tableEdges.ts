import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { cellAround, TableMap } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import { scaleOf } from '~/modules/documents/pages/measureParts'
import { columnWidths, type GridTable, leastColumn, setTableColumnWidths } from './tableSizes'

/** The end of a column or the bottom of a row, as somebody points at it. */
type Edge = { isColumn: boolean; index: number; cell: HTMLElement; position: number; grid: GridTable }
type Point = { target: EventTarget | null; clientX: number; clientY: number }
type Drag = { move: (x: number, y: number) => void; drop: () => void }

const reach = { mouse: 5, finger: 14 }

/** The table that a cell on the page belongs to, and the place of the cell. */
function tableOfElement(view: EditorView, cell: HTMLElement): { grid: GridTable; position: number } | undefined {
  const place = cellAround(view.state.doc.resolve(view.posAtDOM(cell, 0)))
  if (!place) return undefined
  const table = place.node(-1)
  return { grid: { table, tableStart: place.start(-1), map: TableMap.get(table) }, position: place.pos }
}

function edgeAt(view: EditorView, { target, clientX, clientY }: Point, near: number): Edge | undefined {
  const cell = target instanceof Element ? target.closest('td, th') : null
  if (!(cell instanceof HTMLElement) || !view.dom.contains(cell) || cell.closest('[data-page-spacer]')) return undefined
  const found = tableOfElement(view, cell)
  if (!found) return undefined
  const { grid, position } = found
  const { left, top, right, bottom } = grid.map.findCell(position - grid.tableStart)
  const box = cell.getBoundingClientRect()
  const isTurned = getComputedStyle(cell).direction === 'rtl'
  const [toStart, toEnd] = isTurned
    ? [box.right - clientX, clientX - box.left]
    : [clientX - box.left, box.right - clientX]
  const edge = (isColumn: boolean, index: number) => (index < 0 ? undefined : { isColumn, index, cell, position, grid })
  if (toEnd <= near) return edge(true, right - 1)
  if (toStart <= near) return edge(true, left - 1)
  if (box.bottom - clientY <= near) return edge(false, bottom - 1)
  return clientY - box.top <= near ? edge(false, top - 1) : undefined
}

/** The widths on the page follow the pointer. Between two columns one gives what the other takes. */
function dragColumn(editor: Editor, { index, cell, grid }: Edge, start: Point): Drag {
  const { view } = editor
  const table = cell.closest('table')
  const columns = [...(table?.querySelector('colgroup')?.children ?? [])]
  const before = columnWidths(view, grid).map(Math.round)
  const room = (table?.parentElement?.clientWidth ?? Infinity) - before.reduce((sum, width) => sum + width, 0)
  const direction = getComputedStyle(cell).direction === 'rtl' ? -1 : 1
  const next = before[index + 1]
  let widths = before
  return {
    move(x) {
      const way = Math.round(((x - start.clientX) * direction) / scaleOf(view))
      const most = next === undefined ? Math.max(0, room) : next - leastColumn
      const taken = Math.max(leastColumn - (before[index] ?? 0), Math.min(most, way))
      widths = before.map((width, at) => (at === index ? width + taken : at === index + 1 ? width - taken : width))
      for (const [at, column] of columns.entries())
        if (column instanceof HTMLElement) column.style.width = `${widths[at]}px`
      if (table) table.style.width = `${widths.reduce((sum, width) => sum + width, 0)}px`
    },
    drop: () => void setTableColumnWidths(editor, widths, tableOfElement(view, cell)?.grid),
  }
}

function dragRow({ view }: Editor, { index, grid }: Edge, start: Point): Drag {
  const position = grid.table.children.slice(0, index).reduce((at, row) => at + row.nodeSize, grid.tableStart)
  const row = view.nodeDOM(position)
  if (!(row instanceof HTMLElement)) return { move: () => undefined, drop: () => undefined }
  const before = row.offsetHeight
  return {
    move(_, y) {
      row.style.height = `${Math.max(1, Math.round(before + (y - start.clientY) / scaleOf(view)))}px`
    },
    // Not lower than what stands in it.
    drop() {
      const now = view.posAtDOM(row, 0) - 1
      view.dispatch(view.state.tr.setNodeAttribute(now, 'rowHeight', `${row.offsetHeight}px`))
    },
  }
}

/** Columns and rows are sized by their edges, with a mouse, a pen or a finger. A drag is one step of undo. */
export const tableEdges = (editor: Editor) =>
  new Plugin({
    key: new PluginKey('tableEdges'),
    view(view) {
      const line = document.createElement('div')
      const listening = new AbortController()
      const { signal } = listening
      let isDragging = false

      function showEdge(edge: Edge | undefined): void {
        view.dom.classList.toggle('is-at-column', edge?.isColumn === true)
        view.dom.classList.toggle('is-at-row', edge?.isColumn === false)
        const table = edge?.cell.closest('table')
        if (!edge || !table?.parentElement) return line.remove()
        const scale = scaleOf(view)
        const around = table.parentElement.getBoundingClientRect()
        const box = edge.cell.getBoundingClientRect()
        const { left, top } = edge.grid.map.findCell(edge.position - edge.grid.tableStart)
        const isTurned = getComputedStyle(table).direction === 'rtl'
        const x = edge.index < left === isTurned ? box.right : box.left
        const y = edge.index < top ? box.top : box.bottom
        line.className = edge.isColumn ? 'table-column-edge' : 'table-row-edge'
        line.style.cssText = edge.isColumn
          ? `left: ${(x - around.left) / scale}px; height: ${table.offsetHeight}px`
          : `top: ${(y - around.top) / scale}px; width: ${table.offsetWidth}px`
        if (line.parentElement !== table.parentElement) table.parentElement.append(line)
        return undefined
      }

      function begin(edge: Edge, point: Point): void {
        isDragging = true
        const drag = edge.isColumn ? dragColumn(editor, edge, point) : dragRow(editor, edge, point)
        const drop = new AbortController()
        let isMoved = false
        const finish = () => {
          drop.abort()
          isDragging = false
          showEdge(undefined)
          // The cell may be gone by now.
          if (!isMoved || !edge.cell.isConnected) return
          view.dispatch(closeHistory(view.state.tr))
          drag.drop()
          view.dispatch(closeHistory(view.state.tr))
        }
        const follow = ({ clientX, clientY }: PointerEvent) => {
          isMoved = true
          drag.move(clientX, clientY)
          showEdge(edge)
        }
        window.addEventListener('pointermove', follow, { signal: drop.signal })
        window.addEventListener('pointerup', finish, { signal: drop.signal })
        window.addEventListener('pointercancel', finish, { signal: drop.signal })
      }

      view.dom.addEventListener(
        'pointermove',
        (event) => {
          if (isDragging || event.buttons > 0 || event.pointerType === 'touch' || !view.editable) return
          showEdge(edgeAt(view, event, reach.mouse))
        },
        { signal },
      )
      view.dom.addEventListener('pointerleave', () => !isDragging && showEdge(undefined), { signal })
      // Before the text takes the press for its caret.
      view.dom.addEventListener(
        'mousedown',
        (event) => {
          const edge = event.button === 0 && view.editable ? edgeAt(view, event, reach.mouse) : undefined
          if (!edge) return
          event.preventDefault()
          event.stopImmediatePropagation()
          begin(edge, event)
        },
        { signal, capture: true },
      )
      view.dom.addEventListener(
        'touchstart',
        (event) => {
          const [touch] = event.touches
          if (!touch || event.touches.length > 1 || !view.editable) return
          const edge = edgeAt(view, touch, reach.finger)
          // Elsewhere a finger scrolls the page.
          if (!edge || cellAround(view.state.selection.$from)?.node(-1) !== edge.grid.table) return
          event.preventDefault()
          begin(edge, touch)
        },
        { signal, passive: false },
      )
      return { destroy: () => listening.abort() }
    },
  })
