import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { drawAt } from '~/modules/documents/schema/sectionView'

/** The place stands a little below the edge of the window, at most this far. */
const mostAbove = 120
/** What was out of view has its true height only once it was drawn. */
const attempts = 4

/** Puts the caret at a position and scrolls it into view. */
export function scrollEditorToPosition(editor: Editor | null | undefined, position: number): void {
  if (!editor || editor.isDestroyed) return
  const { view, state } = editor
  const at = Math.min(Math.max(0, position), state.doc.content.size)
  view.dispatch(state.tr.setSelection(TextSelection.near(state.doc.resolve(at))))
  drawAt(editor, at)
  // With the caret at its place: the browser would put it where it was before.
  view.focus()
  showPosition(editor, at)
}

/** Scrolls a position into view, and leaves the caret where it is. */
export function showPosition(editor: Editor, at: number): void {
  const { view } = editor
  drawAt(editor, at)
  const scroll = (left: number) => {
    if (editor.isDestroyed) return
    const canvas = view.dom.closest('[data-editor-canvas]')
    const found = view.domAtPos(at).node
    const element = found instanceof Element ? found : found.parentElement
    if (!canvas || canvas.scrollHeight <= canvas.clientHeight) return element?.scrollIntoView({ block: 'center' })
    const { top } = element === view.dom ? view.coordsAtPos(at) : (element ?? view.dom).getBoundingClientRect()
    const before = canvas.scrollTop
    const above = Math.min(mostAbove, canvas.clientHeight / 4)
    canvas.scrollTop = Math.max(0, before + top - canvas.getBoundingClientRect().top - above)
    if (left > 1 && Math.abs(canvas.scrollTop - before) > 1) requestAnimationFrame(() => scroll(left - 1))
    return undefined
  }
  requestAnimationFrame(() => scroll(attempts))
}
