import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'

/**
 * The selection as the mask of a layer, which stays where it lies in the photo; nothing without one. For the layer in hand its
 * edge is as fine as that layer's pixels.
 */
export async function selectionAsMask(
  { desk, photo, selection }: PhotoEditor,
  isForLayer = false,
  isFilled = false,
): Promise<PhotoLayer['psdLayerMask'] | undefined> {
  if (!selection.get()) return undefined
  const { mask } = await desk.ask({ kind: 'mask', isForLayer, isFilled })
  if (!mask) return undefined
  return { enabled: true, src: await keepPixels(mask.packed, photo.workspaceId), bounds: mask.box }
}
