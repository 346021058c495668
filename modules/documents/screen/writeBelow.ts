import type { Editor } from '@tiptap/core'
import { Selection, TextSelection } from '@tiptap/pm/state'
import { endOfText, keepLineAtEnd } from '~/modules/documents/schema/sections'
import { belowParagraph } from '~/shared/writing/document/textStyles'

const mostLines = 30

/** Puts the caret before or behind the whole text. Where that ends with a table or the like, a line follows. */
export function focusEdge(editor: Editor, isEnd: boolean): void {
  if (!isEnd) return void editor.commands.focus('start')
  keepLineAtEnd(editor)
  const { doc } = editor.state
  editor.commands.focus(Selection.near(doc.resolve(endOfText(doc)), -1).to)
}

/** Puts the caret where somebody double-clicks on a page. Below the text it writes the lines down to there. */
export function writeBelow(editor: Editor, left: number, top: number, zoom = 1): void {
  const { view } = editor
  const found = view.posAtCoords({ left, top })
  const end = view.dom.getBoundingClientRect().bottom
  if (found) {
    view.dispatch(editor.state.tr.setSelection(TextSelection.near(editor.state.doc.resolve(found.pos))))
    return view.focus()
  }
  if (top <= end || !editor.isEditable) return focusEdge(editor, top > end)
  const lineHeight = Number.parseFloat(getComputedStyle(view.dom).lineHeight) || 24
  const count = Math.min(mostLines, Math.max(1, Math.round((top - end) / ((lineHeight + belowParagraph) * zoom))))
  const { tr, schema, doc } = editor.state
  const lines = Array.from({ length: count }, () => schema.nodes.paragraph?.create()).filter(
    (line) => line !== undefined,
  )
  // Within the last section.
  tr.insert(endOfText(doc), lines)
  view.dispatch(tr.setSelection(Selection.near(tr.doc.resolve(endOfText(tr.doc)), -1)).scrollIntoView())
  return view.focus()
}
