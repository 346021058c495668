import type { SeenPart } from '~/modules/photos/desk/deskOrders'
import { findLayer, layersDownFrom } from '~/modules/photos/model/layerTree'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { holdsOnlyPaint } from './openLayer'

/** What lies below a layer that was begun empty, in a box and so far around it; nothing for other layers. */
export async function seenThrough(
  editor: PhotoEditor,
  id: string,
  box: Box,
  reach: number,
): Promise<SeenPart | undefined> {
  const { layers, width, height } = editor.photo.content.get()
  const layer = findLayer(layers, id)
  const below = layersDownFrom(layers, id, true)
  if (!layer || !holdsOnlyPaint(layer) || below.length === 0) return undefined
  const [x, y] = [Math.max(0, Math.floor(box.x - reach)), Math.max(0, Math.floor(box.y - reach))]
  const part = {
    x,
    y,
    width: Math.min(width, Math.ceil(box.x + box.width + reach)) - x,
    height: Math.min(height, Math.ceil(box.y + box.height + reach)) - y,
  }
  if (part.width <= 0 || part.height <= 0) return undefined
  return { x, y, image: await createImageBitmap(await renderPhoto(below, width, height, Infinity, part)) }
}
