import type { Box } from '~/shared/drawing/page/element'
import type { Crop, PictureFit } from '~/shared/drawing/page/pictureFields'

type Size = { width: number; height: number }

const clampScale = (scale = 100) => Math.min(800, Math.max(0, scale))

/** A crop that shows what the picture would show without it. */
export const isNeutralCrop = (crop: Crop | undefined): boolean =>
  !crop?.enabled ||
  (!crop.usePixelOffset &&
    clampScale(crop.scale) === 100 &&
    !crop.offsetX &&
    !crop.offsetY &&
    !crop.absPanX &&
    !crop.absPanY)

/** Covers the frame at the crop's scale; the offsets choose which part of what is too much is seen. */
function coverRect(crop: Crop | undefined, frame: Size, natural: Size): Box {
  const scale = Math.max(frame.width / natural.width, frame.height / natural.height) * (clampScale(crop?.scale) / 100)
  const [width, height] = [natural.width * scale, natural.height * scale]
  return {
    x: (frame.width - width) * (0.5 - (crop?.offsetX ?? 0) / 100) + (crop?.absPanX ?? 0),
    y: (frame.height - height) * (0.5 - (crop?.offsetY ?? 0) / 100) + (crop?.absPanY ?? 0),
    width,
    height,
  }
}

/** Where a cropped picture lies in its frame; nothing where the browser's own fitting does it. */
export function computeImageCropRect(
  crop: Crop | undefined,
  frame: Size,
  natural: Size | undefined,
  fit: PictureFit = 'cover',
): Box | undefined {
  if (isNeutralCrop(crop)) return fit === 'cover' && natural ? coverRect(undefined, frame, natural) : undefined
  if (!crop?.usePixelOffset) return natural && coverRect(crop, frame, natural)
  const { scaleFactor = 1, scaleFactorX = scaleFactor, scaleFactorY = scaleFactor, offsetXPx = 0, offsetYPx = 0 } = crop
  return {
    x: offsetXPx,
    y: offsetYPx,
    width: frame.width / Math.max(scaleFactorX, 0.0001),
    height: frame.height / Math.max(scaleFactorY, 0.0001),
  }
}
