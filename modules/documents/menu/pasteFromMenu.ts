import type { Editor } from '@tiptap/core'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { plainPastedHtml } from '~/shared/writing/pastedHtml'
import { readClipboardContent } from '~/shared/writing/readClipboard'

/** Pastes what is on the clipboard in the place of what is chosen. Says whether there was anything that the browser gives. */
export async function pasteFromMenu(editor: Editor, isPlain: boolean): Promise<boolean> {
  editor.commands.focus()
  const { html, text } = await readClipboardContent()
  if (editor.isDestroyed) return true
  if (html && !isPlain) return editor.view.pasteHTML(html)
  const words = text || (html && documentContentToHtml(plainPastedHtml(html)).plainText.trim())
  return Boolean(words) && editor.view.pasteText(words ?? '')
}
