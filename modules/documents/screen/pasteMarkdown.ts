import type { EditorView } from '@tiptap/pm/view'
import { looksLikeMarkdown } from '~/shared/markup/looksLikeMarkdown'

/** Text that was written as Markdown comes in as it is meant, unless it is wanted as it stands, with Shift. */
export function pasteMarkdown() {
  let isWantedPlain = false
  return {
    handleKeyDown(_view: EditorView, event: KeyboardEvent) {
      isWantedPlain = event.shiftKey
      return false
    },
    handlePaste(view: EditorView, { clipboardData }: ClipboardEvent) {
      const text = clipboardData?.getData('text/plain') ?? ''
      const isPlain = isWantedPlain || !clipboardData || clipboardData.types.includes('text/html')
      const isInCode = view.state.selection.$from.parent.type.spec.code === true
      if (isPlain || isInCode || clipboardData.files.length > 0 || !looksLikeMarkdown(text)) return false
      void import('~/shared/markup/markdownToHtml').then(
        ({ markdownToHtml }) => view.isDestroyed || view.pasteHTML(markdownToHtml(text)),
        () => view.isDestroyed || view.pasteText(text),
      )
      return true
    },
  }
}
