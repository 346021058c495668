import { type Painted, tileSide } from '~/modules/photos/model/painted'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { Picture } from './pictureWork'

const all: Box = { x: 0, y: 0, width: 1, height: 1 }

type Unpack = (src: string, width: number) => Promise<Picture>

/** How high a painted picture is that is unpacked so wide. */
export const heightOf = ({ width, height }: Painted, wide: number): number =>
  Math.max(1, Math.round((height * wide) / width))

/** Where painted parts lie on a picture of that width: on whole pixels, or a line would be seen between two of them. */
export function tilePlaces(painted: Painted, wide: number): (Box & { src: string })[] {
  const scale = wide / painted.width
  const high = heightOf(painted, wide)
  const places = Object.entries(painted.tiles).map(([key, src]) => {
    const [column = 0, row = 0] = key.split(',').map(Number)
    const [x, y] = [Math.round(column * tileSide * scale), Math.round(row * tileSide * scale)]
    const right = Math.min(wide, Math.round((column + 1) * tileSide * scale))
    const bottom = Math.min(high, Math.round((row + 1) * tileSide * scale))
    return { src, x, y, width: right - x, height: bottom - y }
  })
  return places.filter(({ width, height }) => width > 0 && height > 0)
}

/** Puts painted parts in the place of what a picture shows there. All of it would be `wide` pixels wide. */
export async function layTiles(
  { image, part = all }: Picture,
  wide: number,
  painted: Painted,
  unpack: Unpack,
): Promise<Picture> {
  const high = heightOf(painted, wide)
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
    tilePlaces(painted, wide).map(async ({ src, x, y, width, height }) => {
      if (x >= right || x + width <= left || y >= bottom || y + height <= top) return
      const tile = await unpack(src, width)
      context.clearRect(x - left, y - top, width, height)
      context.drawImage(tile.image, x - left, y - top, width, height)
      if (tile.image instanceof ImageBitmap) tile.image.close()
    }),
  )
  return {
    image: canvas,
    part: { x: left / wide, y: top / high, width: canvas.width / wide, height: canvas.height / high },
  }
}
