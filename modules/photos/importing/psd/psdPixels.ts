import type { Layer, PixelData } from 'ag-psd'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Box } from '~/shared/drawing/vectors/geometry'

export type Pixels = { width: number; height: number; data: Uint8ClampedArray<ArrayBuffer> }

/** Files keep up to 32 bits for each colour, photos 8. */
export function inEightBits({ width, height, data }: PixelData): Pixels {
  if (data instanceof Uint8ClampedArray) return { width, height, data: data as Uint8ClampedArray<ArrayBuffer> }
  const plain = new Uint8ClampedArray(data.length)
  // Of 32 bits, light is counted as it is, not as it is seen; how much it covers is a share in both.
  const isLight = data instanceof Float32Array
  for (let at = 0; at < data.length; at++) {
    const value = data[at] ?? 0
    if (!isLight) plain[at] = data instanceof Uint16Array ? value >> 8 : value
    else plain[at] = 255 * (at % 4 === 3 ? value : Math.max(0, value) ** (1 / 2.2))
  }
  return { width, height, data: plain }
}

type Mask = NonNullable<PhotoLayer['psdLayerMask']>

/** How a layer is masked, and where the mask lies in the photo. */
export function readPsdLayerMask({ mask }: Pick<Layer, 'mask'>): (Mask & { bounds: Box; around: number }) | undefined {
  if (!mask || mask.fromVectorData) return undefined
  const { left = 0, top = 0, right = 0, bottom = 0, userMaskDensity = 1, userMaskFeather = 0 } = mask
  return {
    enabled: mask.disabled !== true,
    bounds: { x: left, y: top, width: right - left, height: bottom - top },
    around: mask.defaultColor ?? 255,
    density: Math.round(userMaskDensity * 255),
    feather: userMaskFeather,
  }
}

/** A mask as a picture that shows the layer as far as it covers. Files leave out what is the same all around. */
export function maskToPlanes(
  pixels: Pixels | undefined,
  { bounds, around }: { bounds: Box; around: number },
  room: Box,
): { pixels: Pixels; box: Box } {
  const box = around === 0 && pixels ? bounds : room
  const [width, height] = [Math.max(1, Math.round(box.width)), Math.max(1, Math.round(box.height))]
  const data = new Uint8ClampedArray(width * height * 4)
  for (let at = 0; at < data.length; at += 4) {
    data[at] = data[at + 1] = data[at + 2] = 255
    data[at + 3] = around
  }
  const [left, top] = [Math.round(bounds.x - box.x), Math.round(bounds.y - box.y)]
  for (let row = Math.max(0, -top); pixels && row < Math.min(pixels.height, height - top); row++)
    for (let column = Math.max(0, -left); column < Math.min(pixels.width, width - left); column++)
      data[((row + top) * width + column + left) * 4 + 3] = pixels.data[(row * pixels.width + column) * 4] ?? around
  return { pixels: { width, height, data }, box: { ...box, width, height } }
}
