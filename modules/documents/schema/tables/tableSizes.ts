import type { Editor } from '@tiptap/core'
import type { Attrs, Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { cellAround, isInTable, selectedRect, TableMap } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'

/** Narrower than this no column becomes, in pixels. */
export const leastColumn = 48

/** A table with the place of its first row, and its grid: cells that span others leave their columns where they are. */
export type GridTable = { table: Node; tableStart: number; map: TableMap }

/** The innermost table around the selection. */
export function tableAround(state: EditorState): GridTable | undefined {
  const cell = cellAround(state.selection.$from)
  if (!cell) return undefined
  const table = cell.node(-1)
  return { table, tableStart: cell.start(-1), map: TableMap.get(table) }
}

type GridCell = { node: Node; position: number; left: number; top: number }

/** Each cell once, with its place in the grid. */
function* cellsOf({ table, tableStart, map }: GridTable): Generator<GridCell> {
  const seen = new Set<number>()
  for (const [index, offset] of map.map.entries()) {
    const node = seen.has(offset) ? null : table.nodeAt(offset)
    seen.add(offset)
    if (!node) continue
    yield { node, position: tableStart + offset, left: index % map.width, top: Math.floor(index / map.width) }
  }
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Writes to cells or rows what differs from what they have, as one step. */
export function changeAttributes<Place extends { node: Node; position: number }>(
  view: EditorView,
  places: Iterable<Place>,
  change: (place: Place) => Attrs,
): boolean {
  const { tr } = view.state
  for (const place of places)
    for (const [name, value] of Object.entries(change(place)))
      if (!isSame(place.node.attrs[name], value)) tr.setNodeAttribute(place.position, name, value)
  if (tr.docChanged) view.dispatch(tr)
  return tr.docChanged
}

/** Gives every column of the table its width in pixels, from the first one on. */
export function setTableColumnWidths(editor: Editor, widths: number[], grid = tableAround(editor.state)): boolean {
  if (!grid || widths.length === 0) return false
  return changeAttributes(editor.view, cellsOf(grid), ({ node, left }) => ({
    colwidth: Array.from({ length: node.attrs.colspan }, (_, at) => widths[left + at] ?? leastColumn),
  }))
}

/** How wide the columns of a table are on the page now. */
export function columnWidths(view: EditorView, grid: GridTable): number[] {
  const widths: number[] = Array.from({ length: grid.map.width }, () => 0)
  let missing = widths.length
  for (const { node, position, left } of cellsOf(grid)) {
    if (missing === 0) break
    const { colspan, colwidth } = node.attrs
    const element = view.nodeDOM(position)
    const shown = element instanceof HTMLElement ? element.offsetWidth / colspan : 0
    for (let at = 0; at < colspan; at += 1) {
      if (widths[left + at] || (colspan > 1 && !colwidth?.[at])) continue
      widths[left + at] = colwidth?.[at] || shown
      missing -= 1
    }
  }
  return widths.map((width) => width || leastColumn)
}

/** The width of the table with the caret, where its columns have widths of their own. */
export function tableWidthAt(state: EditorState): number | null {
  const cells = tableAround(state)?.table.firstChild?.children ?? []
  const widths = cells.flatMap(({ attrs }): number[] => attrs.colwidth ?? [0])
  return widths.length > 0 && widths.every(Boolean) ? widths.reduce((sum, width) => sum + width, 0) : null
}

/** Makes the table this wide. Its columns keep their shares. */
export function distributeTableWidth(editor: Editor, total: number): boolean {
  const grid = tableAround(editor.state)
  if (!grid || !Number.isFinite(total) || total <= 0) return false
  const target = Math.max(grid.map.width * leastColumn, Math.round(total))
  const weights = columnWidths(editor.view, grid)
  const sum = weights.reduce((all, weight) => all + weight, 0)
  const widths = weights.map((weight) => Math.max(leastColumn, Math.round((weight / sum) * target)))
  const widest = widths.indexOf(Math.max(...widths))
  const rest = target - widths.reduce((all, width) => all + width, 0)
  widths[widest] = Math.max(leastColumn, (widths[widest] ?? 0) + rest)
  return setTableColumnWidths(editor, widths, grid)
}

/** Makes all columns as wide as each other. The table stays as wide as it is. */
export function evenOutColumns(editor: Editor): boolean {
  const grid = tableAround(editor.state)
  if (!grid) return false
  const widths = columnWidths(editor.view, grid)
  const total = Math.round(widths.reduce((all, width) => all + width, 0))
  const share = Math.max(leastColumn, Math.floor(total / widths.length))
  const rest = Math.max(0, total - share * widths.length)
  return setTableColumnWidths(
    editor,
    widths.map((_, at) => share + (at < rest ? 1 : 0)),
    grid,
  )
}

/** In which column of the grid the selection begins. */
export function selectedGridColumn({ state }: Editor): number | undefined {
  const cell = cellAround(state.selection.$from)
  return cell ? TableMap.get(cell.node(-1)).colCount(cell.pos - cell.start(-1)) : undefined
}

export function setSelectedColumnWidth(editor: Editor, width: number): boolean {
  const grid = tableAround(editor.state)
  const column = selectedGridColumn(editor)
  if (!grid || column === undefined) return false
  const next = Math.max(leastColumn, Math.round(width))
  const covering = [...cellsOf(grid)].filter(
    ({ node, left }) => left <= column && column < left + Number(node.attrs.colspan),
  )
  return changeAttributes(editor.view, covering, ({ node: { attrs }, left }) => ({
    colwidth: Array.from({ length: attrs.colspan }, (_, at) =>
      at === column - left ? next : (attrs.colwidth?.[at] ?? 0),
    ),
  }))
}

function* rowsOf({ table, tableStart }: GridTable, from = 0, to = table.childCount) {
  let position = tableStart
  for (const [index, node] of table.children.entries()) {
    if (index >= from && index < to) yield { node, position }
    position += node.nodeSize
  }
}

/** Makes the chosen rows, or all of them, this high at least: a length such as "1.2cm", or nothing. */
export function setRowHeight(editor: Editor, rowHeight: string | null, isEveryRow = false): boolean {
  if (!isInTable(editor.state)) return false
  const chosen = selectedRect(editor.state)
  const rows = isEveryRow ? rowsOf(chosen) : rowsOf(chosen, chosen.top, chosen.bottom)
  return changeAttributes(editor.view, rows, () => ({ rowHeight }))
}

/** The cells that are chosen, or the one with the caret, and on which edges of the chosen part each lies. */
export function chosenCells(state: EditorState): (GridCell & { isAt: Record<string, boolean> })[] {
  if (!isInTable(state)) return []
  const chosen = selectedRect(state)
  return [...cellsOf(chosen)]
    .filter(
      ({ node, left, top }) =>
        left < chosen.right &&
        left + Number(node.attrs.colspan) > chosen.left &&
        top < chosen.bottom &&
        top + Number(node.attrs.rowspan) > chosen.top,
    )
    .map((cell) => ({
      ...cell,
      isAt: {
        Top: cell.top <= chosen.top,
        Bottom: cell.top + Number(cell.node.attrs.rowspan) >= chosen.bottom,
        Left: cell.left <= chosen.left,
        Right: cell.left + Number(cell.node.attrs.colspan) >= chosen.right,
      },
    }))
}
