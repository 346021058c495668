import { childAt, childrenOf } from '~/modules/exchange/services/slides/officePackage'
import { attributes, colorOf, countOf, isSet, pixels, valueOf } from './wordMarkup'

type Cell = { element: Element; column: number; span: number; rows: number }

/** Cells that go on below are one cell that spans rows. */
function gridOf(rows: Element[]): Cell[][] {
  const open = new Map<number, Cell>()
  return rows.map((row) => {
    let column = countOf(childAt(row, 'trPr', 'gridBefore')) ?? 0
    const cells: Cell[] = []
    for (const element of childrenOf(row, 'tc')) {
      const properties = childAt(element, 'tcPr')
      const span = countOf(childAt(properties, 'gridSpan')) ?? 1
      const merge = childAt(properties, 'vMerge')
      const above = open.get(column)
      if (merge && valueOf(merge) !== 'restart' && above) above.rows += 1
      else {
        const cell = { element, column, span, rows: 1 }
        cells.push(cell)
        if (merge) open.set(column, cell)
        else open.delete(column)
      }
      column += span
    }
    return cells
  })
}

/** A table with its columns, joined cells and colours. `readCell` writes what stands in a cell. */
export function readTable(table: Element, readCell: (cell: Element) => string): string {
  const rows = childrenOf(table, 'tr')
  const widths = childrenOf(childAt(table, 'tblGrid'), 'gridCol').map((column) => pixels(countOf(column, 'w') ?? 0))
  const written = gridOf(rows).map((cells, index) => {
    const properties = childAt(rows[index], 'trPr')
    const tag = isSet(childAt(properties, 'tblHeader')) ? 'th' : 'td'
    const height = childAt(properties, 'trHeight')
    const inner = cells.map(({ element, column, span, rows: below }) => {
      const own = childAt(element, 'tcPr')
      const columns = widths.slice(column, column + span)
      const ground = colorOf(valueOf(childAt(own, 'shd'), 'fill'))
      const place = { center: 'middle', bottom: 'bottom' }[valueOf(childAt(own, 'vAlign')) ?? '']
      const style = [ground && `background-color: ${ground}`, place && `vertical-align: ${place}`]
      const shape = attributes({
        colspan: span > 1 && span,
        rowspan: below > 1 && below,
        colwidth: columns.length === span && columns.every((width) => width > 0) && columns.join(','),
        style: style.filter(Boolean).join('; '),
      })
      return `<${tag}${shape}>${readCell(element) || '<p></p>'}</${tag}>`
    })
    const least = height && pixels(countOf(height) ?? 0)
    return `<tr${attributes({ 'data-row-height': least && `${least}px` })}>${inner.join('')}</tr>`
  })
  return `<table><tbody>${written.join('')}</tbody></table>`
}
