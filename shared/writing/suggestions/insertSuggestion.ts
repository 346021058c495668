import type { Editor } from '@tiptap/core'
import type { Option } from '~/shared/ui/options'

/** Puts a choice in the place of the last `length` letters before the caret. People become names that open their card. */
export function insertSuggestion(editor: Editor, { value: userId, label }: Option, sign: string, length: number): void {
  const { from } = editor.state.selection
  const marks = sign === '@' ? [{ type: 'mention', attrs: { userId } }] : []
  const words = [
    { type: 'text', text: `${sign}${label}`, marks },
    { type: 'text', text: ' ' },
  ]
  editor
    .chain()
    .focus()
    .insertContentAt({ from: from - length, to: from }, words)
    .run()
}
