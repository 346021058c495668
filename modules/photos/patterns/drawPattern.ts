import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Picture } from '~/modules/photos/pixels/pictureWork'
import { buildPatternTile, drawPatternFill } from './patternFill'

const units = new WeakMap<object, { mode: string; unit: ReturnType<typeof buildPatternTile> }>()

/** Fills the box of a layer with its picture, again and again. */
export function drawPattern(
  context: CanvasRenderingContext2D,
  { bounds, rotation = 0, pattern, drawnScale = 1 }: PhotoLayer,
  { image }: Picture,
): void {
  if (!pattern) return
  const { mode, scale, spacingX, spacingY, offsetX, offsetY, rotation: turned } = pattern
  const known = units.get(image)
  const unit = known?.mode === mode ? known.unit : buildPatternTile(image, mode)
  units.set(image, { mode, unit })
  const { x, y, width, height } = bounds
  context.save()
  context.translate(x + width / 2, y + height / 2)
  context.rotate((rotation * Math.PI) / 180)
  // Tiles are counted in whole pixels of the photo, also where it is drawn smaller.
  context.scale(drawnScale, drawnScale)
  const [wide, high] = [width / drawnScale, height / drawnScale]
  context.translate(-wide / 2, -high / 2)
  context.beginPath()
  context.rect(0, 0, wide, high)
  context.clip()
  context.imageSmoothingQuality = 'medium'
  const size = (pattern.width / image.width) * (scale / 100)
  drawPatternFill(context, unit, wide, high, size, spacingX, offsetX, offsetY, turned, 100, spacingY)
  context.restore()
}
