import { TableView } from '@tiptap/extension-table'
import type { Node } from '@tiptap/pm/model'

/** From so many rows on, a key must not make the browser fit all of them to their columns again. */
export const manyRows = 40

/** A table on the page. The columns of a long one keep the widths that its text gave them at first, which is not stored. */
export class TableInView extends TableView {
  constructor(...settings: ConstructorParameters<typeof TableView>) {
    super(...settings)
    this.keepColumns()
  }

  override update(node: Node): boolean {
    const before = this.colgroup.childElementCount
    const isDrawn = super.update(node)
    if (isDrawn && this.colgroup.childElementCount !== before) this.keepColumns()
    return isDrawn
  }

  private keepColumns(): void {
    const isFitted = !this.table.style.width
    this.table.style.tableLayout = ''
    if (!isFitted || this.node.childCount < manyRows) return
    for (const column of this.colgroup.children) if (column instanceof HTMLElement) column.style.width = ''
    // Once its rows are there.
    requestAnimationFrame(() => {
      const cells = [...(this.table.rows[0]?.cells ?? [])]
      const widths = cells.flatMap((cell) =>
        Array.from({ length: cell.colSpan }, () => cell.offsetWidth / cell.colSpan),
      )
      if (!widths.every(Boolean) || this.table.style.width) return
      for (const [index, column] of [...this.colgroup.children].entries())
        if (column instanceof HTMLElement) column.style.width = `${widths[index]}px`
      this.table.style.tableLayout = 'fixed'
    })
  }
}
