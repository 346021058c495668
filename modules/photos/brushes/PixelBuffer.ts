import type { PixelSource } from '~/modules/photos/selections/photoSelection'
import { blendNormal, type BrushBlend } from './blendColors'

/** A raster of colours with their opacity beside them. Beyond its edges it is clear. */
export class PixelBuffer implements PixelSource {
  readonly width: number
  readonly height: number
  readonly data: Uint8ClampedArray
  blend: BrushBlend = blendNormal

  constructor(width: number, height: number, data = new Uint8ClampedArray(width * height * 4)) {
    this.width = width
    this.height = height
    this.data = data
  }

  getPixel = (x: number, y: number): [number, number, number, number] => {
    if (x < 0 || y < 0 || x >= this.width || y >= this.height) return [0, 0, 0, 0]
    const { data } = this
    const at = (y * this.width + x) * 4
    return [data[at] ?? 0, data[at + 1] ?? 0, data[at + 2] ?? 0, data[at + 3] ?? 0]
  }

  setPixel(x: number, y: number, r: number, g: number, b: number, a: number): void {
    if (x < 0 || y < 0 || x >= this.width || y >= this.height) return
    const at = (y * this.width + x) * 4
    this.data[at] = r
    this.data[at + 1] = g
    this.data[at + 2] = b
    this.data[at + 3] = a
  }

  /** Where nothing is stored yet, the painted colour is, whatever the mode. */
  blendPixel(x: number, y: number, r: number, g: number, b: number, amount: number): void {
    if (amount <= 0) return
    const { data, blend } = this
    const at = (y * this.width + x) * 4
    const below = data[at + 3] ?? 0
    if (below === 0 || (amount >= 255 && blend === blendNormal)) {
      data[at] = r
      data[at + 1] = g
      data[at + 2] = b
      data[at + 3] = Math.max(below, amount)
    } else if (blend === blendNormal) {
      // The same as the function, without a list for each of millions of pixels.
      const above = amount / 255
      const under = (below / 255) * (1 - above)
      const both = above + under
      data[at] = Math.floor((r * above + (data[at] ?? 0) * under) / both + 0.5)
      data[at + 1] = Math.floor((g * above + (data[at + 1] ?? 0) * under) / both + 0.5)
      data[at + 2] = Math.floor((b * above + (data[at + 2] ?? 0) * under) / both + 0.5)
      data[at + 3] = Math.floor(both * 255 + 0.5)
    } else {
      const mixed = blend(r, g, b, amount, data[at] ?? 0, data[at + 1] ?? 0, data[at + 2] ?? 0, below)
      this.setPixel(x, y, ...mixed)
    }
  }
}
