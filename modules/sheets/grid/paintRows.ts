import { isWithin, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { ConditionalFormat } from '~/modules/sheets/model/sheet'
import { drawRuns, type Look, lookOf, type Shown } from './cellLook'
import { boxOf, type Geometry, usualHeight } from './geometry'

type CellElement = { element: HTMLDivElement; drawn: string }
/** Rows have two parts: one that scrolls sideways, and one with its number and the frozen columns that does not. */
type RowElement = {
  element: HTMLDivElement
  side: HTMLDivElement
  head: HTMLDivElement
  cells: Map<number, CellElement>
  place: string
  /** What its cells were drawn from: while that stays, so do they. */
  drawn?: { index: number; cols: string; drawing: Drawing }
}

/** What is drawn, and how it lies. */
export type Drawing = {
  book: Shown
  sheet: OpenSheet
  geometry: Geometry
  merges: RangeBounds[]
  rules: ConditionalFormat[]
  hasLines: boolean
  /** Rows whose numbers are marked, as the choice reaches over them. */
  chosen: RangeBounds
}

const part = (name: string, role?: string) => {
  const element = document.createElement('div')
  element.className = name
  if (role) element.setAttribute('role', role)
  return element
}

function createRow(): RowElement {
  const [element, side, head] = [part('sheet-row'), part('sheet-row', 'row'), part('sheet-row-head', 'rowheader')]
  side.append(head)
  // Both parts are one row for those who hear it, which begins with its number.
  element.id = `sheet-row-${crypto.randomUUID()}`
  side.setAttribute('aria-owns', element.id)
  return { element, side, head, cells: new Map(), place: '' }
}

/** A merged cell that reaches out of the frozen columns is drawn twice, as one part of it scrolls. The second has a place below 0. */
const twinOf = (place: number) => -1 - place

/** How far a text may go on: to the next cell that shows something. */
function roomFor(wanted: number, row: number, col: number, { sheet, geometry, merges }: Drawing): number {
  const { cols } = geometry
  const isFrozen = col < cols.frozen
  let [room, next] = [cols.sizeOf(col), col + 1]
  while (room < wanted && next < (isFrozen ? cols.frozen : cols.count)) {
    const cell = cellAt(sheet, row, next)
    const isTaken = cell && ((cell.value !== null && cell.value !== '') || cell.formula !== undefined)
    const under = next
    if (isTaken || merges.some((merge) => isWithin(row, under, merge))) break
    room += cols.sizeOf(next++)
  }
  return room
}

/** On a page that is read from the right, numbers and Latin words keep their order: -12, not 12-. */
const inOrder = (text: string) =>
  document.dir === 'rtl' && !/[\u0590-\u08FF]/.test(text) ? text.replaceAll(/^.+$/gm, '\u2066$&\u2069') : text

/** The grid chooses cells by the keyboard, so links are no stops for it. */
function drawLink(href: string, words: string | HTMLElement): HTMLAnchorElement {
  const link = document.createElement('a')
  Object.assign(link, { href, target: '_blank', rel: 'noopener noreferrer', tabIndex: -1, draggable: false })
  link.append(words)
  return link
}

function drawCell(cell: CellElement, rules: string, look: Look | undefined, name: string, col: number): void {
  const text = look?.text ?? ''
  const drawn = `${rules}\n${name}\n${look?.tip ?? ''}\n${look?.link ?? ''}\n${text}\n${look?.runs ? JSON.stringify(look.runs) : ''}`
  if (drawn === cell.drawn) return
  cell.drawn = drawn
  const { element } = cell
  element.style.cssText = rules
  element.className = name
  element.ariaColIndex = String(col + 1)
  if (look?.tip) element.dataset.tip = look.tip
  else delete element.dataset.tip
  const words = look?.runs ? drawRuns(look.runs) : inOrder(text)
  if (look?.link) element.replaceChildren(drawLink(look.link, words))
  else if (typeof words === 'string') element.textContent = words
  else element.replaceChildren(words)
}

/** Draws the rows that are in view. Those that leave it are used again for those that come. */
export function createRowPainter(place: HTMLElement, sidePlace: HTMLElement) {
  const shown = new Map<number, RowElement>()
  const free: RowElement[] = []

  function placeRow(row: RowElement, index: number, { geometry, chosen, merges }: Drawing): void {
    const { rows, headWidth } = geometry
    const [top, height] = [rows.starts[index] ?? 0, rows.sizeOf(index)]
    const isChosen = index >= chosen.startRow && index <= chosen.endRow
    // The edge above a cell lies on the row before it; cells that are merged downwards lie on the rows after it.
    const isTall = merges.some(({ startRow, endRow }) => startRow === index && endRow > index)
    const level = index + (isTall ? MAX_ROWS : 0)
    const at = `${top} ${height} ${headWidth} ${isChosen} ${level}`
    if (at === row.place) return
    row.place = at
    for (const element of [row.element, row.side]) {
      element.style.cssText = `top:${top}px;height:${height}px;z-index:${level}`
    }
    row.side.ariaRowIndex = String(index + 1)
    row.head.textContent = String(index + 1)
    row.head.style.width = `${headWidth}px`
    row.head.hidden = headWidth === 0
    row.head.classList.toggle('sheet-head-chosen', isChosen)
  }

  function drawCells(row: RowElement, index: number, cols: number[], drawing: Drawing): void {
    const { geometry, sheet, book, merges, rules, hasLines } = drawing
    const { rows, cols: band, headWidth } = geometry
    const height = rows.sizeOf(index)
    const merged = merges.filter((merge) => index >= merge.startRow && index <= merge.endRow)
    const wanted = new Set(cols)
    for (const { startRow, startCol, endCol } of merged) {
      if (startRow !== index) continue
      wanted.add(startCol)
      if (startCol < band.frozen && endCol >= band.frozen) wanted.add(twinOf(startCol))
    }
    const leaving = [...row.cells].filter(([place]) => !wanted.has(place))
    for (const place of wanted) {
      const col = place < 0 ? twinOf(place) : place
      const merge = merged.find((one) => isWithin(index, col, one))
      const isCovered = merge && (merge.startRow !== index || merge.startCol !== col)
      const width = merge ? boxOf(geometry, merge).width : band.sizeOf(col)
      let cell = row.cells.get(place)
      if (width === 0 || isCovered) {
        if (cell) cell.element.remove()
        row.cells.delete(place)
        continue
      }
      const isFrozen = place >= 0 && col < band.frozen
      if (!cell) {
        const [former, reused] = leaving.pop() ?? []
        if (former !== undefined) row.cells.delete(former)
        cell = reused ?? { element: part('', 'gridcell'), drawn: '' }
        row.cells.set(place, cell)
      }
      const parent = isFrozen ? row.side : row.element
      if (cell.element.parentElement !== parent) parent.append(cell.element)
      const look = lookOf(book, sheet, index, col, width, rules)
      const room = look?.wanted ? roomFor(look.wanted, index, col, drawing) : width
      const start = headWidth + (band.starts[col] ?? 0)
      const tall = merge ? boxOf(geometry, merge).height : height
      const isCut = look && !(look.fits && tall >= usualHeight)
      const name = `sheet-cell${isCut ? ' is-cut' : ''}${hasLines ? '' : ' is-plain'}${merge || room > width ? ' is-wide' : ''}${look?.isBroken ? ' is-broken' : ''}${look?.isPlaced ? ' is-placed' : ''}`
      drawCell(
        cell,
        `inset-inline-start:${start}px;width:${room}px;height:${tall}px;${look?.isPlaced ? '' : `line-height:${tall - 1}px;`}${look?.rules ?? ''}`,
        look,
        name,
        col,
      )
    }
    for (const [place, { element }] of leaving) {
      if (!row.cells.has(place) || wanted.has(place)) continue
      element.remove()
      row.cells.delete(place)
    }
  }

  return {
    draw(rows: number[], cols: number[], drawing: Drawing): void {
      const wanted = new Set(rows)
      const shownCols = cols.join()
      for (const [index, row] of shown) {
        if (wanted.has(index)) continue
        shown.delete(index)
        free.push(row)
      }
      for (const index of rows) {
        let row = shown.get(index)
        if (!row) {
          row = free.pop() ?? createRow()
          if (!row.element.isConnected) {
            place.append(row.element)
            sidePlace.append(row.side)
          }
          row.element.hidden = row.side.hidden = false
          shown.set(index, row)
        }
        placeRow(row, index, drawing)
        const { drawn } = row
        if (drawn?.drawing === drawing && drawn.index === index && drawn.cols === shownCols) continue
        drawCells(row, index, cols, drawing)
        row.drawn = { index, cols: shownCols, drawing }
      }
      for (const row of free) row.element.hidden = row.side.hidden = true
    },
  }
}
