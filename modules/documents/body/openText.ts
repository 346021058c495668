import { Editor, type EditorOptions, getSchema, type JSONContent } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Selection } from '@tiptap/pm/state'
import { documentKit } from '~/modules/documents/schema/documentKit'
import { readText } from './readText'

/** An editor with a stored text, which no undo takes back. It shows once it is mounted. */
export function openText(content: string, options: Partial<EditorOptions> = {}): Editor {
  const extensions = [...documentKit(), ...(options.extensions ?? [])]
  return new Editor({
    element: null,
    injectCSS: false,
    // Nobody hears of what was deleted, and finding it out takes long after a change of the whole text.
    enableCoreExtensions: { delete: false },
    ...options,
    extensions,
    content: readText(content, getSchema(extensions)),
  })
}

/**
 * Puts other content in the place of the whole text, as one step that can be undone. Says whether that worked; the caret
 * stands where text can be written in any case.
 */
export function safeSetContent(
  editor: Editor | null | undefined,
  content: string | JSONContent,
  emitUpdate = true,
): boolean {
  if (!editor || editor.isDestroyed) return false
  const next = typeof content === 'string' ? readText(content, editor.schema) : content
  let isSet = true
  try {
    editor.view.dispatch(closeHistory(editor.state.tr))
    editor.commands.setContent(next, { emitUpdate, errorOnInvalidContent: true })
    editor.view.dispatch(closeHistory(editor.state.tr))
  } catch (error) {
    console.warn('[safeSetContent] setContent threw, attempting selection recovery:', error)
    isSet = false
  }
  const { doc, selection, tr } = editor.state
  if (!selection.$from.parent.inlineContent || !selection.$to.parent.inlineContent) {
    editor.view.dispatch(tr.setSelection(Selection.atStart(doc)))
  }
  return isSet
}
