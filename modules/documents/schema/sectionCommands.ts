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

/** Goes on from the caret on a new page. A table, a text box and columns stay whole: the page begins after them. */
export function insertPageBreak(editor: Editor, count = 1): void {
  const { $from } = editor.state.selection
  if ($from.depth > 0 && $from.node(1).type.name === 'notes') return
  for (let depth = 2; depth <= $from.depth; depth += 1) {
    if (!$from.node(depth).type.spec.isolating) continue
    const end = $from.after(depth)
    const breaks = Array.from({ length: count }, () => ({ type: 'horizontalRule' }))
    const line = editor.state.doc.resolve(end).nodeAfter?.isTextblock ? [] : [{ type: 'paragraph' }]
    const chain = editor.chain().focus()
    return void chain
      .insertContentAt(end, [...breaks, ...line])
      .setTextSelection(end + count + 1)
      .run()
  }
  const chain = editor.chain().focus()
  for (let page = 0; page < count; page += 1) chain.setHorizontalRule()
  chain.run()
}

/** Changes the section with the caret. */
export function changeSection({ state, view }: Editor, attrs: { [name: string]: unknown }): void {
  const { tr } = state
  for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(sectionAt(state), name, value)
  view.dispatch(tr)
}
