import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'

/** The place of the piece in which the section with the caret begins. */
export function sectionAt({ doc, selection }: EditorState): number {
  let start = 0
  let begun = 0
  for (const piece of doc.children) {
    if (start > selection.from) break
    if (!piece.attrs.continues) begun = start
    start += piece.nodeSize
  }
  return begun
}

/** Goes on from the caret in a section of its own, on a new page. */
export function insertSectionBreak(editor: Editor): void {
  const { state, view, schema } = editor
  const { section, paragraph } = schema.nodes
  const { $from } = state.selection
  if (!section || !paragraph || $from.depth < 2) return
  const attrs = { ...$from.node(1).attrs, continues: false, pageNumberStart: null }
  const { tr } = state
  // At its beginning a line goes on as a whole, and leaves no empty one behind.
  const isBefore = $from.index(1) > 0 && $from.pos === $from.start(2)
  const isLine = $from.depth === 2 && !isBefore
  const at = isLine ? $from.pos : isBefore ? $from.before(2) : $from.after(2)
  // A section has a line to write in.
  if (!isLine && at === $from.end(1)) tr.insert(at, paragraph.create())
  tr.split(at, isLine ? 2 : 1, [{ type: section, attrs }])
  view.dispatch(tr)
  scrollEditorToPosition(editor, at + (isLine ? 4 : 3))
}

/** Changes the section with the caret. */
export function changeSection({ state, view }: Editor, attrs: { [name: string]: unknown }): void {
  const { tr } = state
  for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(sectionAt(state), name, value)
  view.dispatch(tr)
}
