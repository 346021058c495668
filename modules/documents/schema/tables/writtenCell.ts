import { Plugin } from '@tiptap/pm/state'
import { cellAround } from '@tiptap/pm/tables'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { manyRows } from './TableInView'

/** In a long table the cell with the caret is painted by itself: a key must not have the browser paint all the others again. */
export const writtenCell = (): Plugin =>
  new Plugin({
    props: {
      decorations({ doc, selection }) {
        const cell = cellAround(selection.$from)
        if (!cell?.nodeAfter || cell.node(-1).childCount < manyRows) return null
        const painted = { style: 'will-change: transform' }
        return DecorationSet.create(doc, [Decoration.node(cell.pos, cell.pos + cell.nodeAfter.nodeSize, painted)])
      },
    },
  })
