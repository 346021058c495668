/*
 * Turns a Word table into an HTML table. The rows are first laid out on a grid, where vertically
 * merged cells become one cell with a row count; the lines are then worked out from that finished
 * grid, since a cell's lower edge depends on how many rows it spans. Last, each row is written
 * from its cells, whose objects also serve as keys to their lines.
 */
import { childAt, childrenOf } from '~/modules/exchange/services/slides/officePackage'
import { attributes, colorOf, countOf, isSet, pixels, valueOf, type WordStyles } from './wordMarkup'

/**
 * The column counts grid columns, not cells: after a cell with span 2 at column 0, the next one
 * has column 2. The rows value still grows while later rows are read.
 */
type Cell = { element: Element; column: number; span: number; rows: number }

const around = new Set(['sdt', 'sdtContent', 'customXml'])

/** The rows of a table or the cells of a row. In forms, some stand within a content control. */
const partsOf = (holder: Element, name: string): Element[] =>
  Array.from(holder.children).flatMap((child) => {
    if (child.localName === name) return [child]
    // Goes down through wrappers only, so the rows of a table nested in a cell are not taken for
    // rows of this one.
    return around.has(child.localName) ? partsOf(child, name) : []
  })

/** Cells that go on below are one cell that spans rows. */
function gridOf(rows: Element[]): Cell[][] {
  // The merged cell that may still go on below, by the grid column where it begins. It lives
  // across rows, so these must be read from top to bottom.
  const open = new Map<number, Cell>()
  return rows.map((row) => {
    // A row may begin further in; the columns it skips still count, or its cells would not line up
    // with those above.
    let column = countOf(childAt(row, 'trPr', 'gridBefore')) ?? 0
    const cells: Cell[] = []
    for (const element of partsOf(row, 'tc')) {
      const properties = childAt(element, 'tcPr')
      const span = countOf(childAt(properties, 'gridSpan')) ?? 1
      const merge = childAt(properties, 'vMerge')
      const above = open.get(column)
      // A merge that does not restart lengthens the cell above and adds none of its own. Restart,
      // continue, continue in column 0 gives one cell with rows 3. With nothing open above, it
      // stands as a cell itself.
      if (merge && valueOf(merge) !== 'restart' && above) above.rows += 1
      else {
        const cell = { element, column, span, rows: 1 }
        cells.push(cell)
        if (merge) open.set(column, cell)
        else open.delete(column)
      }
      // Also for a cell that was joined to the one above, since it takes up its columns in this
      // row too.
      column += span
    }
    return cells
  })
}

const sides = ['top', 'right', 'bottom', 'left'] as const
const lineKinds: { [kind: string]: string | undefined } = { double: 'double', dashed: 'dashed', dotted: 'dotted' }

/** "1px solid #000000"; nothing where there is no line. Widths count eight to a point. */
function lineOf(border: Element | undefined): string | undefined {
  const kind = valueOf(border)
  if (!kind || kind === 'nil' || kind === 'none') return undefined
  // A point is 4/3 pixels, so eighths of a point divided by 6 are pixels: 12 gives 2, and the
  // default 4 rounds to 1. A double line gets at least 3, as two strokes and a gap need that.
  const width = Math.max(kind === 'double' ? 3 : 1, Math.round((countOf(border, 'sz') ?? 4) / 6))
  return `${width}px ${lineKinds[kind] ?? 'solid'} ${colorOf(valueOf(border, 'color')) ?? '#000000'}`
}

/** The lines of all cells; nothing for a table that has them only between its rows, as all of ours do by themselves. */
function linesOf(table: Element, grid: Cell[][], styles: WordStyles): Map<Cell, string[]> | undefined {
  const own = childAt(table, 'tblPr')
  const holders = [own, ...styles.chain(valueOf(childAt(own, 'tblStyle')), 'table').map((one) => childAt(one, 'tblPr'))]
  const said = holders.flatMap((holder) => childAt(holder, 'tblBorders') ?? [])
  // Searches holder by holder and then name by name, so the table's own border comes before one
  // from its style.
  const of = (...names: string[]) => said.flatMap((one) => names.flatMap((name) => childAt(one, name) ?? []))[0]
  const outer = { top: of('top'), right: of('right', 'end'), bottom: of('bottom'), left: of('left', 'start') }
  const [across, down] = [of('insideH'), of('insideV')]
  const width = Math.max(0, ...grid.flat().map(({ column, span }) => column + span))
  let isOurs = true
  const lines = new Map<Cell, string[]>()
  for (const [row, cells] of grid.entries())
    for (const cell of cells) {
      const { element, column, span, rows } = cell
      // Measured with the spans: in a table of three rows, a cell in row 1 that spans 2 rows
      // reaches the bottom.
      const isAtEdge = {
        top: row === 0,
        right: column + span === width,
        bottom: row + rows === grid.length,
        left: column === 0,
      }
      const borders = childAt(element, 'tcPr', 'tcBorders')
      const found = sides.map((side) => {
        const between = side === 'top' || side === 'bottom' ? across : down
        const other = { left: 'start', right: 'end', top: '', bottom: '' }[side]
        const set = childAt(borders, side) ?? (other ? childAt(borders, other) : undefined)
        // What the cell says wins even when it says nil: that gives no line and does not fall back
        // to the table's.
        return lineOf(set ?? (isAtEdge[side] ? outer[side] : between))
      })
      // The places follow sides: 1 is right, 3 is left, 0 is top. One upright line, or one above
      // the first row, is enough to have all lines written out.
      isOurs &&= !found[1] && !found[3] && !(row === 0 && found[0])
      // Ours have one below, unless it is taken away.
      lines.set(
        cell,
        sides.flatMap((side, at) =>
          found[at] ? `border-${side}: ${found[at]}` : side === 'bottom' ? 'border-bottom: none' : [],
        ),
      )
    }
  return isOurs ? undefined : lines
}

/** A table with its columns, joined cells, lines and colours. `readCell` writes what stands in a cell. */
export function readTable(table: Element, styles: WordStyles, readCell: (cell: Element) => string): string {
  const rows = partsOf(table, 'tr')
  const grid = gridOf(rows)
  const lines = linesOf(table, grid, styles)
  const widths = childrenOf(childAt(table, 'tblGrid'), 'gridCol').map((column) => pixels(countOf(column, 'w') ?? 0))
  const written = grid.map((cells, index) => {
    const properties = childAt(rows[index], 'trPr')
    const tag = isSet(childAt(properties, 'tblHeader')) ? 'th' : 'td'
    const height = childAt(properties, 'trHeight')
    const inner = cells.map((cell) => {
      const { element, column, span, rows: below } = cell
      const own = childAt(element, 'tcPr')
      // Shorter than the span where the table lists too few grid columns; no colwidth is written
      // then, nor where a width is 0.
      const columns = widths.slice(column, column + span)
      const ground = colorOf(valueOf(childAt(own, 'shd'), 'fill'))
      const place = { center: 'middle', bottom: 'bottom' }[valueOf(childAt(own, 'vAlign')) ?? '']
      const style = [
        ...(lines?.get(cell) ?? []),
        ground && `background-color: ${ground}`,
        place && `vertical-align: ${place}`,
      ]
      const shape = attributes({
        colspan: span > 1 && span,
        rowspan: below > 1 && below,
        colwidth: columns.length === span && columns.every((width) => width > 0) && columns.join(','),
        style: style.filter(Boolean).join('; '),
      })
      // A cell without content still gets an empty paragraph.
      return `<${tag}${shape}>${readCell(element) || '<p></p>'}</${tag}>`
    })
    const least = height && pixels(countOf(height) ?? 0)
    return `<tr${attributes({ 'data-row-height': least && `${least}px` })}>${inner.join('')}</tr>`
  })
  return `<table><tbody>${written.join('')}</tbody></table>`
}
