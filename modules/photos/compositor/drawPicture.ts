/*
 * Draws the overlap of the wanted crop and the unpacked part, both given as shares of the whole
 * picture from 0 to 1. Rotation and rounded corners are set up first and hold for either way of
 * drawing: piece by piece, or as one image.
 */
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Picture } from '~/modules/photos/pixels/pictureWork'
import type { Box } from '~/shared/drawing/vectors/geometry'

const all: Box = { x: 0, y: 0, width: 1, height: 1 }

/** Draws what is unpacked of a layer's picture where it belongs. */
export function drawPicture(
  context: CanvasRenderingContext2D,
  {
    bounds,
    rotation = 0,
    srcCrop = all,
    cornerRadius,
  }: Pick<PhotoLayer, 'bounds' | 'rotation' | 'srcCrop' | 'cornerRadius'>,
  { image, part = all, pieces }: Picture,
): void {
  // A crop from 0.25 to 0.75 and a part from 0.5 to 1 share 0.5 to 0.75. Below, that takes the
  // left half of the image and fills the right half of the bounds.
  const left = Math.max(srcCrop.x, part.x)
  const top = Math.max(srcCrop.y, part.y)
  const width = Math.min(srcCrop.x + srcCrop.width, part.x + part.width) - left
  const height = Math.min(srcCrop.y + srcCrop.height, part.y + part.height) - top
  if (width <= 0 || height <= 0) return
  context.save()
  // Turned about the middle of the bounds, and before the clip, so that rounded corners turn
  // along.
  if (rotation) {
    const [x, y] = [bounds.x + bounds.width / 2, bounds.y + bounds.height / 2]
    context.translate(x, y)
    context.rotate((rotation * Math.PI) / 180)
    context.translate(-x, -y)
  }
  if (cornerRadius) {
    context.beginPath()
    context.roundRect(bounds.x, bounds.y, bounds.width, bounds.height, cornerRadius)
    context.clip()
  }
  context.imageSmoothingQuality = 'medium'
  for (const { image: piece, from, to } of pieces ?? []) {
    // Each pixel becomes one of the photo: to smooth them takes three times as long, and changes none.
    context.imageSmoothingEnabled = from.width !== to.width || from.height !== to.height
    const place = [bounds.x + to.x, bounds.y + to.y, to.width, to.height] as const
    context.drawImage(piece, from.x, from.y, from.width, from.height, ...place)
  }
  // Even an empty list ends here, without falling back to the image.
  if (pieces) return context.restore()
  context.drawImage(
    image,
    ((left - part.x) / part.width) * image.width,
    ((top - part.y) / part.height) * image.height,
    (width / part.width) * image.width,
    (height / part.height) * image.height,
    bounds.x + ((left - srcCrop.x) / srcCrop.width) * bounds.width,
    bounds.y + ((top - srcCrop.y) / srcCrop.height) * bounds.height,
    (width / srcCrop.width) * bounds.width,
    (height / srcCrop.height) * bounds.height,
  )
  context.restore()
}
