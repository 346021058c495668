import { type Attributes, mergeAttributes } from '@tiptap/core'
import { Table, TableCell, TableHeader, TableRow } from '@tiptap/extension-table'
import { drawnElement } from '~/modules/documents/schema/drawnElement'
import { TableInView } from './TableInView'
import { tableEdges } from './tableEdges'
import { leastColumn } from './tableSizes'
import { writtenCell } from './writtenCell'

const sides = ['top', 'right', 'bottom', 'left']
const named = (property: string) => property.replaceAll(/-(\w)/g, (_, letter: string) => letter.toUpperCase())

/** Properties that a cell sets itself, kept as the browser reads them. */
const cellStyles: Attributes = Object.fromEntries(
  [...sides.flatMap((side) => [`border-${side}`, `padding-${side}`]), 'vertical-align', 'background-color'].map(
    (property) => {
      const name = named(property)
      return [
        name,
        {
          default: null,
          parseHTML: (element: HTMLElement) => element.style.getPropertyValue(property) || null,
          renderHTML: ({ [name]: value }: Record<string, unknown>) =>
            typeof value === 'string' && !/[;{}]/.test(value) ? { style: `${property}: ${value}` } : {},
        },
      ]
    },
  ),
)

/** One length, and nothing that could begin another rule. A height of nothing is none. */
export function readRowHeight(text: string | null | undefined): string | null {
  const length = text?.trim() ?? ''
  return /^\d*\.?\d+(px|pt|in|cm|mm|em|rem|%)$/i.test(length) && Number.parseFloat(length) > 0 ? length : null
}

/** The tables of documents. Their columns and rows are sized by dragging, and each cell can have lines of its own. */
export const tableNodes = [
  Table.extend({
    addProseMirrorPlugins() {
      return [tableEdges(this.editor), writtenCell(), ...(this.parent?.() ?? [])]
    },
  }).configure({ resizable: false, cellMinWidth: leastColumn, View: TableInView }),
  TableRow.extend({
    addAttributes: () => ({
      rowHeight: {
        default: null,
        parseHTML: (element: HTMLElement) =>
          readRowHeight(element.dataset.rowHeight ?? (element.style.height || element.style.minHeight)),
        renderHTML: ({ rowHeight }: Record<string, unknown>) => {
          const height = readRowHeight(typeof rowHeight === 'string' ? rowHeight : null)
          return height ? { 'data-row-height': height, style: `height: ${height}; --doc-row-h: ${height}` } : {}
        },
      },
    }),
    renderHTML: ({ HTMLAttributes }) => ['tr', mergeAttributes(HTMLAttributes), 0],
    addNodeView: () => drawnElement('tr'),
  }),
  ...[TableCell, TableHeader].map((cell) =>
    cell.extend({
      addAttributes() {
        return { ...this.parent?.(), ...cellStyles }
      },
    }),
  ),
]
