import { NodeSelection } from '@tiptap/pm/state'
import type { EditorProps, EditorView } from '@tiptap/pm/view'

const near = 6

/** Whether somebody points at a letter, not at the empty paper beside it. */
function isOnText(view: EditorView, x: number, y: number): boolean {
  const found = view.posAtCoords({ left: x, top: y })
  if (!found) return false
  const { parent, parentOffset } = view.state.doc.resolve(found.pos)
  const isBlank = !parent
    .textBetween(Math.max(0, parentOffset - 1), Math.min(parent.content.size, parentOffset + 1))
    .trim()
  if (isBlank) return false
  const { left, right, top, bottom } = view.coordsAtPos(found.pos)
  return x >= left - near * 2 && x <= right + near * 2 && y >= top - near && y <= bottom + near
}

/** A picture behind the text is chosen where no letter stands over it. */
export const pictureBehind: EditorProps = {
  handleClick(view, _, { clientX, clientY, target }) {
    if (target instanceof Element && target.closest('[data-image-wrapper]')) return false
    const picture = document
      .elementsFromPoint(clientX, clientY)
      .find((element) => element.closest("[data-wrap='behind']") && view.dom.contains(element))
      ?.closest("[data-wrap='behind']")
    if (!picture || isOnText(view, clientX, clientY)) return false
    view.dispatch(view.state.tr.setSelection(NodeSelection.create(view.state.doc, view.posAtDOM(picture, 0))))
    return true
  },
}
