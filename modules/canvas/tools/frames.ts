import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Place } from '~/modules/canvas/editor/elementOperations'
import { hasRestrictedReplaceSource, ofFormerPicture } from '~/modules/canvas/editor/permissions/replacing'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

type Editor = Pick<CanvasEditor, 'design' | 'selected' | 'updateAnywhere' | 'view'>

const isEmpty = ({ type, imageSrc, src }: CanvasElement) => type === 'clip-frame' && !imageSrc && !src

function takesPictures({ design }: Editor, element: CanvasElement): boolean {
  return design.may(element.id, 'editContent') && !hasRestrictedReplaceSource(design, element)
}

/** The frame onto which a picture is dropped, or the empty one that is chosen for it. */
export function frameFor(editor: Editor, place: Place): CanvasElement | undefined {
  const { design, selected, view } = editor
  if (!place.isExact) {
    const [chosen, ...others] = selected.get()
    return chosen && !others.length && isEmpty(chosen) && takesPictures(editor, chosen) ? chosen : undefined
  }
  if (place.pageId !== design.state.get().pageId) return undefined
  const found = new Set(view.boxes().within({ ...place.middle, width: 1, height: 1 }))
  const frame = design.store
    .page(place.pageId)
    ?.elements.findLast(({ id, type, visible }) => type === 'clip-frame' && visible !== false && found.has(id))
  return frame && takesPictures(editor, frame) ? frame : undefined
}

/** Chooses the first place that still waits for its picture. */
export function chooseEmptyFrame(editor: Editor): void {
  const { store, state, select } = editor.design
  const next = store.page(state.get().pageId)?.elements.find((one) => isEmpty(one) && takesPictures(editor, one))
  if (next) select([next.id], next.parentId)
}

/** Puts a picture into a frame. Who fills a chosen one goes on with the next that is empty. */
export function fillFrame(editor: Editor, frame: CanvasElement, picture: ElementPatch): boolean {
  const { selected, updateAnywhere } = editor
  const wasChosen = selected.get().some(({ id }) => id === frame.id)
  const clipFrameConfig = { ...frame.clipFrameConfig, hasImage: true }
  const isDone = updateAnywhere([frame.id], { ...ofFormerPicture, ...picture, clipFrameConfig })
  if (wasChosen) chooseEmptyFrame(editor)
  return isDone
}
