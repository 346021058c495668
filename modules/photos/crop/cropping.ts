/*
 * Opens, drops and applies a crop, with the frame held in the editor's crop value in between.
 */
import { findLayer, isLocked } from '~/modules/photos/model/layerTree'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { beginCrop, canCropLayer, crop as cropPhoto } from './cropCommands'

/** The chosen layer, if it can be cropped by itself. */
export function croppableLayer({ photo }: PhotoEditor) {
  const { layers } = photo.content.get()
  const [id] = photo.chosen.get()
  const layer = findLayer(layers, id)
  // A layer that canCropLayer refuses, or that isLocked reports as locked in the tree, counts as
  // none.
  return layer && canCropLayer(layer) && !isLocked(layers, layer.id) ? layer : undefined
}

export function startCrop(editor: PhotoEditor, target: 'document' | 'layer'): void {
  const layer = target === 'layer' ? croppableLayer(editor) : undefined
  editor.crop.set(beginCrop(editor.photo.content.get(), layer))
}

/** Leaves all as it was. */
export function endCrop({ crop, tool }: PhotoEditor): void {
  crop.set(undefined)
  tool.set('move')
}

export function finishCrop(editor: PhotoEditor): void {
  const { crop, photo, run } = editor
  const frame = crop.get()
  if (!frame) return
  // The change is worked out first and run last, when the frame is cleared and the tool is back on
  // move.
  const change = cropPhoto(photo.content.get(), frame)
  endCrop(editor)
  run(change)
  if (change?.width) editor.fit()
}
