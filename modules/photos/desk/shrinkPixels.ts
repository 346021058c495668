import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** The part of a small picture in which a box of the large one lies. */
export function shrunkBox(box: Box, scaleX: number, scaleY: number): Box {
  const [x, y] = [Math.floor(box.x * scaleX), Math.floor(box.y * scaleY)]
  const right = Math.ceil((box.x + box.width) * scaleX)
  const bottom = Math.ceil((box.y + box.height) * scaleY)
  return { x, y, width: right - x, height: bottom - y }
}

/** Draws a part of a picture smaller: each pixel is the mean of those that it stands for. `from` is the part's corner. */
export function shrinkPixels(
  { data, width, height }: PixelBuffer,
  from: Box,
  to: Box,
  scaleX: number,
  scaleY: number,
): Uint8ClampedArray<ArrayBuffer> {
  const small = new Uint8ClampedArray(to.width * to.height * 4)
  const spans = (first: number, count: number, scale: number, start: number, room: number) =>
    Array.from({ length: count }, (_, at) => {
      const begin = Math.min(room - 1, Math.max(0, Math.floor((first + at) / scale) - start))
      return [begin, Math.min(room, Math.max(begin + 1, Math.ceil((first + at + 1) / scale) - start))] as const
    })
  const columns = spans(to.x, to.width, scaleX, from.x, width)
  const rows = spans(to.y, to.height, scaleY, from.y, height)
  let at = 0
  for (const [top, bottom] of rows)
    for (const [left, right] of columns) {
      let [r, g, b, opacity] = [0, 0, 0, 0]
      for (let y = top; y < bottom; y++)
        for (let x = left; x < right; x++) {
          const pixel = (y * width + x) * 4
          const own = data[pixel + 3] ?? 0
          r += (data[pixel] ?? 0) * own
          g += (data[pixel + 1] ?? 0) * own
          b += (data[pixel + 2] ?? 0) * own
          opacity += own
        }
      if (opacity > 0) {
        small[at] = r / opacity
        small[at + 1] = g / opacity
        small[at + 2] = b / opacity
        small[at + 3] = opacity / ((bottom - top) * (right - left))
      }
      at += 4
    }
  return small
}
