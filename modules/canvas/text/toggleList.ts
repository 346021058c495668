/*
 * Switches texts between list and plain text in one change, then fits them in the next frame, once
 * the change has had time to be drawn.
 */
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { ListType } from '~/shared/drawing/page/textFields'
import { text } from '~/packages/core/text'
import { fitTexts } from './setTextLook'
import { applyAutoList } from '~/shared/drawing/elements/text/textLinesField'

const label = text('editor:history.list', 'List')
const plain: ElementPatch = {
  listType: undefined,
  lineBullets: undefined,
  lineListTypes: undefined,
  lineIndentLevels: undefined,
}

/** Makes lists of texts, or texts of lists of this kind. */
export function toggleList(editor: Pick<CanvasEditor, 'design' | 'view'>, ids: string[], listType: ListType): void {
  const { design } = editor
  const { pageId, editingId } = design.state.get()
  // A mixed choice counts as off: with one bulleted text and one plain one, both become lists, and
  // the next call clears both.
  const isOn = ids.every((id) => design.store.find(id)?.listType === listType)
  const patch = (element: CanvasElement) => (isOn ? plain : applyAutoList(element, listType))
  // editingId is read once, so both calls of settle are made or neither is, even if editing ends
  // before the frame.
  if (!editingId) design.settle()
  design.runLive(updateElements(design.store, pageId, ids, patch, label))
  requestAnimationFrame(() => {
    fitTexts(editor, ids)
    if (!editingId) design.settle()
  })
}
