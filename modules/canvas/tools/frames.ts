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

/** The first place of a page that still waits for its picture. */
const emptyFrame = (editor: Editor, pageId = editor.design.state.get().pageId): CanvasElement | undefined =>
  editor.design.store.page(pageId)?.elements.find((one) => isEmpty(one) && takesPictures(editor, one))

export function chooseEmptyFrame(editor: Editor): void {
  const next = emptyFrame(editor)
  if (next) editor.design.select([next.id], next.parentId)
}

/** The frame as it is by now. Where another picture was faster, such as one that came with it, the next empty one. */
export function frameNow(editor: Editor, frame: CanvasElement, { pageId }: Place): CanvasElement | undefined {
  const now = editor.design.store.find(frame.id)
  return now?.imageSrc === frame.imageSrc ? now : now && emptyFrame(editor, pageId)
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
