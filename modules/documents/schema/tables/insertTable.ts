import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { insertBlock } from '~/modules/documents/schema/insertBlock'
import { type DocumentPageSettings, paperOf } from '~/shared/writing/document/pageSettings'

/** Puts an empty table as wide as the text below the caret, which goes on in its first cell. */
export function insertTable(
  editor: Editor,
  { columns, rows }: { columns: number; rows: number },
  settings: DocumentPageSettings,
): boolean {
  const { table, tableRow, tableHeader, tableCell, paragraph } = editor.schema.nodes
  if (!table || !tableRow || !tableHeader || !tableCell || !paragraph) return false
  const room = (paperOf(settings)[0] - settings.marginLeft - settings.marginRight) * 96
  const colwidth = [Math.floor(room / columns)]
  const row = (_: unknown, index: number) =>
    tableRow.create(
      null,
      Array.from({ length: columns }, () =>
        (index === 0 ? tableHeader : tableCell).create({ colwidth }, paragraph.create()),
      ),
    )
  const block = table.create(null, Array.from({ length: rows }, row))
  return insertBlock(editor, block, (tr, start) => TextSelection.near(tr.doc.resolve(start + 1)))
}
