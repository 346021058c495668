const positive = (text: string | null | undefined) => {
  const width = Number.parseFloat(text ?? '')
  return width > 0 ? width : 0
}

/** The widths of the columns that a cell spans; 0 where it does not say. */
export function cellWidths(cell: Element, span: number): number[] {
  const named = (cell.getAttribute('colwidth') ?? '').split(',').map(positive).filter(Boolean)
  if (named.length > 0) return Array.from({ length: span }, (_, at) => named[at] ?? named.at(-1) ?? 0)
  const own =
    positive(cell.getAttribute('data-cell-width')) || positive(cell instanceof HTMLElement ? cell.style.width : '')
  return Array.from({ length: span }, () => own / span)
}

export const spanOf = (cell: Element, name: 'colspan' | 'rowspan' = 'colspan'): number =>
  Math.max(1, Number(cell.getAttribute(name)) || 1)

/** What each cell says, at its column: also beside and below cells that span several. */
export function cellsAtColumns<Said>(
  rows: Iterable<HTMLTableRowElement>,
  read: (cell: HTMLTableCellElement) => Said,
): (Said | undefined)[][] {
  const taken = new Set<string>()
  return Array.from(rows, (row, at) => {
    const said: (Said | undefined)[] = []
    let column = 0
    for (const cell of row.cells) {
      while (taken.has(`${at} ${column}`)) column += 1
      said[column] = read(cell)
      const [wide, high] = [spanOf(cell), spanOf(cell, 'rowspan')]
      for (let down = 0; down < high; down += 1)
        for (let across = 0; across < wide; across += 1) taken.add(`${at + down} ${column + across}`)
      column += wide
    }
    return said
  })
}

/** How wide the columns of a table are, in pixels; null where nothing says so. Those without a width get the average. */
export function tableColumnWidths(table: HTMLTableElement, count: number): number[] | null {
  const widths = Array.from({ length: count }, () => 0)
  for (const [at, column] of Array.from(table.querySelectorAll<HTMLElement>(':scope > colgroup > col')).entries())
    if (at < count) widths[at] = positive(column.getAttribute('width')) || positive(column.style.width)
  if (!widths.some((width) => width > 0)) {
    for (const row of table.rows) {
      let column = 0
      for (const cell of row.cells) {
        const span = spanOf(cell)
        for (const [at, width] of cellWidths(cell, span).entries())
          if (column + at < count) widths[column + at] ||= width
        column += span
      }
    }
  }
  const known = widths.filter((width) => width > 0)
  if (known.length === 0) return null
  const average = known.reduce((sum, width) => sum + width, 0) / known.length
  return widths.map((width) => width || average)
}

/** Gives tables that leave their columns to the browser those that they have on the screen, where the same text is shown. */
export function keepShownColumns(text: HTMLElement, screen: HTMLElement): void {
  const shown = screen.querySelectorAll('table')
  const tables = text.querySelectorAll('table')
  if (shown.length !== tables.length) return
  for (const [at, table] of tables.entries()) {
    const widths: number[] = []
    for (const row of cellsAtColumns(shown[at]!.rows, (cell) => (spanOf(cell) === 1 ? cell.offsetWidth : 0)))
      for (const [column, width = 0] of row.entries()) widths[column] ||= width
    if (!widths.every(Boolean) || tableColumnWidths(table, widths.length)) continue
    for (const group of table.querySelectorAll(':scope > colgroup')) group.remove()
    const columns = document.createElement('colgroup')
    for (const width of widths) {
      const column = document.createElement('col')
      // Wider than any paper, so that together they fill it, however large the text is on the screen.
      column.setAttribute('width', String(width * 100))
      columns.append(column)
    }
    table.prepend(columns)
  }
}
