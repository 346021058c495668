import { flushSync } from 'react-dom'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { fittedSize } from './fittedHeight'
import { normalizeStyleSpans, wrapRangeInStyleSpan } from './styleSpans'
import { isStyleKey, stylesOf, textPatch } from './textPatch'
import { activeText, markedRange, savedTextRange, selectionCoversWholeText } from './textSelection'

type Editor = Pick<CanvasEditor, 'design' | 'view'>
type Look = (element: CanvasElement) => ElementPatch

/** Texts with their pages: another page may be open by now. */
function byPage({ pages }: DesignStore, ids: string[]): { pageId: string; ids: string[] }[] {
  const wanted = new Set(ids)
  return pages.get().flatMap(({ id: pageId, elements }) => {
    const own = elements.filter(({ id }) => wanted.has(id)).map(({ id }) => id)
    return own.length > 0 ? [{ pageId, ids: own }] : []
  })
}

/** Makes the boxes of texts fit their lines as they are now, within the step that is being made. */
export function fitTexts({ design, view }: Editor, ids: string[]): void {
  const { store } = design
  for (const page of byPage(store, ids)) {
    const sizes = new Map<string, ElementPatch>()
    for (const id of page.ids) {
      const element = store.find(id)
      const size = element ? fittedSize(element, view.preview.nodeOf(id), design.may(id, 'resize')) : {}
      if (Object.keys(size).length > 0) sizes.set(id, size)
    }
    const fit = ({ id }: CanvasElement) => sizes.get(id)
    if (sizes.size > 0) design.runLive(updateElements(store, page.pageId, [...sizes.keys()], fit))
  }
}

/** Before a change by a menu or a button, so that one undo within the text takes it back. */
export const beforeFormat = 'canvas-before-format'

/** Gives the marked words a look of their own. False where none are marked, or the look is one of whole texts. */
function setLookOfMarked(element: CanvasElement | undefined, look: Look): boolean {
  const [range, root] = [markedRange(), activeText()]
  if (!element || !range || !root) return false
  // In linked boxes the look goes along with the words.
  if (selectionCoversWholeText() && !element.textThreadId) return false
  if (!Object.keys(look(element)).every(isStyleKey)) return false
  root.dispatchEvent(new Event(beforeFormat))
  wrapRangeInStyleSpan(range, (now) =>
    stylesOf(
      look({
        ...element,
        fontSize: Number.parseFloat(now.fontSize) || element.fontSize,
        fontWeight: now.fontWeight,
        fontStyle: now.fontStyle,
        textDecoration: now.textDecorationLine,
      }),
    ),
  )
  normalizeStyleSpans(root)
  savedTextRange.set(range.cloneRange())
  if (document.activeElement === root) {
    getSelection()?.removeAllRanges()
    getSelection()?.addRange(range.cloneRange())
  }
  root.dispatchEvent(new Event('input', { bubbles: true }))
  return true
}

/**
 * Gives the marked words a look, or else whole texts, and their boxes the height that follows from it, as one step of
 * undo; while a value is being dragged the step stays open.
 */
export function setTextLook(editor: Editor, ids: string[], look: Look, isLive = false): void {
  const { store, state, runLive, ...design } = editor.design
  const { editingId } = state.get()
  if (editingId && ids.includes(editingId) && setLookOfMarked(store.find(editingId), look)) return
  // While somebody writes, the look belongs to what is being written.
  const settle = () => (editingId || isLive ? undefined : design.settle())
  const isAllMarked = editingId !== undefined && selectionCoversWholeText()
  const patch = (element: CanvasElement) => textPatch(element, look(element), isAllMarked)
  settle()
  // The lines are measured where they stand.
  flushSync(() => {
    for (const page of byPage(store, ids)) runLive(updateElements(store, page.pageId, page.ids, patch))
  })
  fitTexts(editor, ids)
  settle()
}
