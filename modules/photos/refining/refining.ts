import { openLayer } from '~/modules/photos/painting/openLayer'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { RefineSettings } from '~/modules/photos/selections/refineEdge'
import { cutToLayer, layerUnderSelection, maskBySelection } from '~/modules/photos/selections/selectionActs'
import { keepSelection } from '~/modules/photos/selections/selectionCommands'
import { lookAtPhoto } from '~/modules/photos/selections/seenPixels'
import { text } from '~/packages/core/text'
import { replaceLayers } from '~/modules/photos/model/layerTree'

type RefineGround = 'black' | 'white' | 'layers'

/** An edge that is being drawn anew, and on what it is shown. */
export type Refining = { settings: RefineSettings; ground: RefineGround }

export const firstRefining: Refining = {
  settings: { radius: 8, smartRadius: true, smooth: 0, feather: 0, contrast: 0, shiftEdge: 0 },
  ground: 'white',
}

/** Gives the worker the pixels by which the edge is drawn: those of the layer in hand, else the photo as it is seen. */
export async function prepareRefining(editor: PhotoEditor): Promise<boolean> {
  const layer = layerUnderSelection(editor)
  if (layer) await editor.photo.strokes.take(() => openLayer(editor, layer))
  else await lookAtPhoto(editor)
  return layer !== undefined
}

/** What lies below the layer in hand, to see how it would stand there. */
export async function renderBelow(editor: PhotoEditor): Promise<HTMLCanvasElement> {
  const { layers, width, height } = editor.photo.content.get()
  const layer = layerUnderSelection(editor)
  const others = layer ? replaceLayers(layers, (one) => (one.id === layer.id ? [] : one)) : []
  return renderPhoto(others, width, height, 1600)
}

/** The new edge becomes that of the selection, and is used at once as a mask or to cut something out. */
export async function finishRefining(
  editor: PhotoEditor,
  settings: RefineSettings,
  into: 'selection' | 'mask' | 'layer',
): Promise<void> {
  const { desk, selection, refining } = editor
  const before = selection.get()
  const isForLayer = await prepareRefining(editor)
  const answer = await desk.ask({ kind: 'refine', settings, isForLayer })
  selection.set(answer.selection)
  keepSelection(editor, before, text('photos:selection.refine', 'Refine edge'))
  refining.set(undefined)
  if (!answer.selection) return
  const layer = layerUnderSelection(editor)
  if (into !== 'selection' && layer) editor.photo.chosen.set(new Set([layer.id]))
  if (into === 'mask') await maskBySelection(editor)
  if (into === 'layer') await cutToLayer(editor, true)
}
