import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { Selection } from '@tiptap/pm/state'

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
export function insertSectionBreak({ state, view, schema }: Editor): void {
  const { section, paragraph } = schema.nodes
  const { $from } = state.selection
  if (!section || !paragraph || $from.depth < 2) return
  const attrs = { ...$from.node(1).attrs, continues: false, pageNumberStart: null }
  const { tr } = state
  const isLine = $from.depth === 2
  const at = isLine ? $from.pos : $from.after(2)
  // A section has a line to write in.
  if (!isLine && at === $from.end(1)) tr.insert(at, paragraph.create())
  tr.split(at, isLine ? 2 : 1, [{ type: section, attrs }])
  view.dispatch(tr.setSelection(Selection.near(tr.doc.resolve(at + (isLine ? 3 : 1)))).scrollIntoView())
  view.focus()
}

/** Changes the section with the caret. */
export function changeSection({ state, view }: Editor, attrs: { [name: string]: unknown }): void {
  const { tr } = state
  for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(sectionAt(state), name, value)
  view.dispatch(tr)
}
