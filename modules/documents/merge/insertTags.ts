import type { Editor } from '@tiptap/core'
import type { BlockKind, MergeTagAttributes } from './mergeTag'

/** Puts a field at the caret, set like the text around it. */
export function insertField(editor: Editor, name: string): void {
  editor
    .chain()
    .focus()
    .command(({ tr, state }) => {
      const { $from } = tr.selection
      const marks = state.storedMarks ?? $from.marks()
      tr.replaceSelectionWith(state.schema.node('mergeTag', { kind: 'field', name }, undefined, marks), false)
      return true
    })
    .run()
}

/** Puts the chosen text into a condition or a repeated part; without one there is room to write it. */
export function insertBlockTags(editor: Editor, kind: BlockKind, name: string): void {
  const { from, to } = editor.state.selection
  editor
    .chain()
    .focus()
    .command(({ tr, state: { schema } }) => {
      const tag = (attrs: MergeTagAttributes) => schema.node('mergeTag', attrs)
      tr.insert(to, tag({ kind: `end-${kind}`, name }))
      tr.insert(from, tag({ kind, name }))
      // A repeated part holds the words of the list, until somebody writes more.
      if (kind === 'each' && from === to) tr.insert(from + 1, tag({ kind: 'field', name: 'this' }))
      return true
    })
    .setTextSelection({ from: from + 1, to: to + 1 })
    .run()
}
