import { type Painted, tileSide } from '~/modules/photos/model/painted'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { Picture } from './pictureWork'

const all: Box = { x: 0, y: 0, width: 1, height: 1 }

type Unpack = (src: string, width: number) => Promise<Picture>

/** Puts painted parts in the place of what a picture shows there. All of it would be `wide` pixels wide. */
export async function layTiles(
  { image, part = all }: Picture,
  wide: number,
  { width, height, tiles }: Painted,
  unpack: Unpack,
): Promise<Picture> {
  const scale = wide / width
  const high = Math.max(1, Math.round(height * scale))
  const [left, top] = [Math.floor(part.x * wide), Math.floor(part.y * high)]
  const right = Math.min(wide, Math.ceil((part.x + part.width) * wide))
  const bottom = Math.min(high, Math.ceil((part.y + part.height) * high))
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: Math.max(1, right - left), height: Math.max(1, bottom - top) })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser draws no canvas')
  context.imageSmoothingQuality = 'medium'
  context.drawImage(image, part.x * wide - left, part.y * high - top, part.width * wide, part.height * high)
  if (image instanceof ImageBitmap) image.close()
  await Promise.all(
    Object.entries(tiles).map(async ([key, src]) => {
      const [column = 0, row = 0] = key.split(',').map(Number)
      // Whole pixels, or a line would be seen between two parts.
      const [from, to] = [Math.round(column * tileSide * scale), Math.round((column + 1) * tileSide * scale)]
      const [above, below] = [Math.round(row * tileSide * scale), Math.round((row + 1) * tileSide * scale)]
      if (from >= right || to <= left || above >= bottom || below <= top) return
      const size = { width: Math.min(wide, to) - from, height: Math.min(high, below) - above }
      if (size.width <= 0 || size.height <= 0) return
      const tile = await unpack(src, size.width)
      context.clearRect(from - left, above - top, size.width, size.height)
      context.drawImage(tile.image, from - left, above - top, size.width, size.height)
      if (tile.image instanceof ImageBitmap) tile.image.close()
    }),
  )
  return {
    image: canvas,
    part: { x: left / wide, y: top / high, width: canvas.width / wide, height: canvas.height / high },
  }
}
