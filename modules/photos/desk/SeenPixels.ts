/*
 * Reads a picture of a part of the photo in the pixel grid of a layer. The picture is held as
 * LayerPixels until close. Where the placing merely shifts, pixels are copied as they are;
 * otherwise the middle of each layer pixel is carried to the photo and its colour is mixed from
 * the pixels around that place.
 */
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { sampleBufferBilinear } from '~/modules/photos/retouching/heal'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { Placing, SeenPart } from './deskOrders'
import { LayerPixels } from './LayerPixels'
import { isStraight } from './mixSelected'

/** A part of the photo as it was seen, read in the pixels of any layer. Beyond it all is clear. */
export class SeenPixels {
  private readonly pixels: LayerPixels
  private readonly x: number
  private readonly y: number

  constructor({ image, x, y }: SeenPart) {
    this.pixels = new LayerPixels(image.width, image.height, image)
    this.x = x
    this.y = y
  }

  /** What is seen where a part of a layer lies. */
  read(box: Box, placing: Placing): PixelBuffer {
    const [a, b, c, d, e, f] = placing
    // With a shift of 100 and a picture that starts at 80, the layer's place 10 is read at 30.
    if (isStraight(placing)) return this.copy({ ...box, x: box.x + e - this.x, y: box.y + f - this.y })
    const buffer = new PixelBuffer(box.width, box.height)
    const placeOf = (u: number, v: number) => ({ x: a * u + c * v + e - this.x, y: b * u + d * v + f - this.y })
    const corners = [box.x, box.x + box.width].flatMap((u) => [box.y, box.y + box.height].map((v) => placeOf(u, v)))
    const [xs, ys] = [corners.map(({ x }) => x), corners.map(({ y }) => y)]
    // Takes in a rim beyond the outermost corners, so that mixing at the border finds its
    // neighbours.
    const [left, top] = [Math.floor(Math.min(...xs)) - 1, Math.floor(Math.min(...ys)) - 1]
    const [width, height] = [Math.ceil(Math.max(...xs)) + 2 - left, Math.ceil(Math.max(...ys)) + 2 - top]
    const around = this.copy({ x: left, y: top, width, height })
    for (let row = 0; row < box.height; row++)
      for (let column = 0; column < box.width; column++) {
        // Middles are compared with middles: under a mere shift of 0, column 3 goes to 3.5 and
        // back to 3.
        const { x, y } = placeOf(box.x + column + 0.5, box.y + row + 0.5)
        buffer.setPixel(column, row, ...sampleBufferBilinear(around, x - 0.5 - left, y - 0.5 - top))
      }
    return buffer
  }

  close(): void {
    this.pixels.close()
  }

  private copy(box: Box): PixelBuffer {
    const buffer = new PixelBuffer(box.width, box.height)
    const within = this.pixels.within(box)
    if (!within) return buffer
    const found = this.pixels.read(within)
    // How far the found piece sits inside the box: a box that starts at -5 gets its pixels from
    // column 5 on.
    const [aside, down] = [within.x - box.x, within.y - box.y]
    for (let row = 0; row < within.height; row++) {
      const from = row * within.width * 4
      buffer.data.set(found.data.subarray(from, from + within.width * 4), ((row + down) * box.width + aside) * 4)
    }
    return buffer
  }
}
