import type { Editor } from '@tiptap/core'

/** What was out of view has its true height only once it was drawn. */
const attempts = 4

/** Scrolls to what is chosen. The framework does so only while the text has the focus, and whoever searches types beside it. */
export function showSelection(editor: Editor, left = attempts): void {
  requestAnimationFrame(() => {
    if (editor.isDestroyed) return
    const { view } = editor
    if (view.someProp('handleScrollToSelection', (handle) => handle(view))) return
    // Within the chosen words, which may be marked.
    const { node } = view.domAtPos(view.state.selection.from + 1, -1)
    const element = node instanceof Element ? node : node.parentElement
    const before = element?.getBoundingClientRect().top
    element?.scrollIntoView({ block: 'nearest' })
    if (left > 1 && before !== element?.getBoundingClientRect().top) showSelection(editor, left - 1)
  })
}
