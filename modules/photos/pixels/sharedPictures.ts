import { clearPixel, type Painted } from '~/modules/photos/model/painted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { heightOf, tilePlaces } from './layTiles'
import { type Picture, type Piece, unpackPixels, unpackTile } from './pictureWork'

type Shared = { picture: Promise<Picture>; users: number }

/** What is left of a picture of that size beside its painted parts. */
export function partsBeside(painted: Box[], wide: number, high: number): Box[] {
  const parts: Box[] = []
  // The row that is being filled, and how far it is.
  let [top, bottom, right] = [0, 0, wide]
  const endRow = () => parts.push({ x: right, y: top, width: wide - right, height: bottom - top })
  for (const { x, y, width, height } of painted.toSorted((one, other) => one.y - other.y || one.x - other.x)) {
    if (y >= bottom) {
      endRow()
      parts.push({ x: 0, y: bottom, width: wide, height: y - bottom })
      ;[top, bottom, right] = [y, y + height, 0]
    }
    parts.push({ x: right, y, width: x - right, height })
    right = x + width
  }
  endRow()
  parts.push({ x: 0, y: bottom, width: wide, height: high - bottom })
  return parts.filter(({ width, height }) => width > 0 && height > 0)
}

/** Whether each pixel of a painted picture becomes one of the photo. */
function liesOnPixels({ bounds, rotation, srcCrop, warpCorners, pattern }: PhotoLayer, wide: number, high: number) {
  const isWhole = bounds.width === wide && bounds.height === high && !rotation && !srcCrop && !warpCorners && !pattern
  return isWhole && Number.isInteger(bounds.x) && Number.isInteger(bounds.y)
}

/**
 * Unpacks pictures for layers that are drawn one after the other: once for neighbours that show the same, also where each was
 * painted on in other places.
 */
export function sharePictures() {
  const open = new Map<string, Shared>()

  async function take(name: string, unpack: () => Promise<Picture>): Promise<Picture> {
    const shared = open.get(name) ?? { picture: unpack(), users: 0 }
    open.set(name, shared)
    shared.users += 1
    const release = () => {
      shared.users -= 1
      if (shared.users > 0) return
      open.delete(name)
      void shared.picture.then(({ image }) => image instanceof ImageBitmap && image.close()).catch(() => undefined)
    }
    try {
      return { ...(await shared.picture), release }
    } catch (error) {
      release()
      throw error
    }
  }

  const takePlain = (src: string, width: number) => take(`${src} ${width}`, () => unpackPixels(src, width))

  /** The picture with its painted parts beside it: laid together they would fill a canvas for each layer. */
  async function takePieces(src: string, wide: number, painted: Painted): Promise<Picture | undefined> {
    const high = heightOf(painted, wide)
    const places = tilePlaces(painted, wide)
    const base = await takePlain(src, wide)
    const { image } = base
    const isClear = src === clearPixel
    if (!isClear && (image.width !== wide || image.height !== high)) {
      base.release?.()
      return undefined
    }
    const takeTile = (tile: string, width: number) =>
      wide === painted.width ? take(tile, () => unpackTile(tile)) : takePlain(tile, width)
    const tiles = await Promise.all(places.map((place) => takeTile(place.src, place.width)))
    const beside = isClear ? [] : partsBeside(places, wide, high)
    const pieces = beside.map((to): Piece => ({ image, from: to, to }))
    for (const [at, to] of places.entries()) {
      const tile = tiles[at]?.image
      if (tile) pieces.push({ image: tile, from: { x: 0, y: 0, width: tile.width, height: tile.height }, to })
    }
    return { image, pieces, release: () => [base, ...tiles].forEach((one) => one.release?.()) }
  }

  return async (src: string, width: number, layer: PhotoLayer, painted?: Painted): Promise<Picture> => {
    if (!painted) return takePlain(src, width)
    const wide = Math.min(width, painted.width)
    const pieces = liesOnPixels(layer, wide, heightOf(painted, wide)) && (await takePieces(src, wide, painted))
    const name = `${src} ${width} ${JSON.stringify(painted)}`
    return pieces || take(name, () => unpackPixels(src, width, undefined, painted))
  }
}
