/*
 * Holds a layer as square tiles of colour bytes over a base picture, if there is one. A tile is
 * made when it is first read or written, or put in place from a stored picture, and is changed in
 * place from then on. The first write after startStroke saves a copy of the tile, which lets read
 * give both states and touched name what changed. Reading and writing share one walk over tiles
 * and rows.
 */
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { tileSide } from '~/modules/photos/model/painted'
import type { Box } from '~/shared/drawing/vectors/geometry'

type Tile = Uint8ClampedArray

const keyOf = (column: number, row: number) => `${column},${row}`

/** The pixels of one layer while it is worked on. Only parts that were touched are unpacked. */
export class LayerPixels {
  readonly width: number
  readonly height: number
  private readonly base: ImageBitmap | undefined
  private readonly tiles = new Map<string, Tile>()
  /** Tiles as they were before the present stroke. */
  private readonly before = new Map<string, Tile>()
  private readonly scratch: OffscreenCanvasRenderingContext2D

  constructor(width: number, height: number, base: ImageBitmap | undefined) {
    this.width = width
    this.height = height
    this.base = base
    // One canvas the size of a tile serves all unpacking, so it has to be cleared before each use:
    // clear pixels drawn over an old tile would let it show through.
    const scratch = new OffscreenCanvas(tileSide, tileSide).getContext('2d', { willReadFrequently: true })
    if (!scratch) throw new Error('This browser draws no canvas')
    this.scratch = scratch
  }

  /** Puts a stored tile in place; without a picture the base shows again. */
  setTile(key: string, picture: ImageBitmap | undefined): void {
    if (!picture) {
      this.tiles.delete(key)
      return
    }
    this.scratch.clearRect(0, 0, tileSide, tileSide)
    this.scratch.drawImage(picture, 0, 0)
    // This goes past write, so a stored tile does not count as touched.
    this.tiles.set(key, this.scratch.getImageData(0, 0, tileSide, tileSide).data)
    picture.close()
  }

  startStroke(): void {
    this.before.clear()
  }

  get touched(): string[] {
    return [...this.before.keys()]
  }

  /** A copy of a part, as it is or as it was before the stroke. */
  read(box: Box, isBefore = false): PixelBuffer {
    const buffer = new PixelBuffer(box.width, box.height)
    this.eachRow(box, (key, from, into, count) => {
      // A tile without a saved copy has not been written since the stroke began, so its present
      // state is also its earlier one.
      const tile = (isBefore && this.before.get(key)) || this.tileAt(key)
      buffer.data.set(tile.subarray(from, from + count), into)
    })
    return buffer
  }

  write(box: Box, buffer: PixelBuffer): void {
    this.eachRow(box, (key, from, into, count) => {
      const tile = this.tileAt(key)
      // The copy must be taken before the next line changes the tile, and just once in a stroke,
      // or it would hold pixels already painted on.
      if (!this.before.has(key)) this.before.set(key, tile.slice())
      tile.set(buffer.data.subarray(into, into + count), from)
    })
  }

  /** The part of a box that lies in the raster. */
  within({ x, y, width, height }: Box): Box | undefined {
    // Rounds outwards, then cuts at the border: from 10.4 with a width of 5.2 becomes 10 to 16.
    const [left, top] = [Math.max(0, Math.floor(x)), Math.max(0, Math.floor(y))]
    const right = Math.min(this.width, Math.ceil(x + width))
    const bottom = Math.min(this.height, Math.ceil(y + height))
    return right > left && bottom > top ? { x: left, y: top, width: right - left, height: bottom - top } : undefined
  }

  /** The tiles that a box touches. */
  keysIn({ x, y, width, height }: Box): string[] {
    const keys: string[] = []
    for (let row = Math.floor(y / tileSide); row * tileSide < y + height; row++)
      for (let column = Math.floor(x / tileSide); column * tileSide < x + width; column++) keys.push(keyOf(column, row))
    return keys
  }

  boxOf(key: string): Box {
    const [column = 0, row = 0] = key.split(',').map(Number)
    const [x, y] = [column * tileSide, row * tileSide]
    // Tiles at the right and lower border are cut to the layer here, though their stored bytes
    // still cover the full side.
    return { x, y, width: Math.min(tileSide, this.width - x), height: Math.min(tileSide, this.height - y) }
  }

  close(): void {
    this.base?.close()
    this.tiles.clear()
    this.before.clear()
  }

  /** Goes through the rows of a box, tile by tile. Places count in bytes. */
  private eachRow(
    { x, y, width, height }: Box,
    take: (key: string, inTile: number, inBox: number, count: number) => void,
  ): void {
    for (let row = Math.floor(y / tileSide); row * tileSide < y + height; row++)
      for (let column = Math.floor(x / tileSide); column * tileSide < x + width; column++) {
        const key = keyOf(column, row)
        const [left, top] = [Math.max(x, column * tileSide), Math.max(y, row * tileSide)]
        const right = Math.min(x + width, (column + 1) * tileSide)
        const bottom = Math.min(y + height, (row + 1) * tileSide)
        for (let line = top; line < bottom; line++) {
          // If the side were 256, a box from 250 with a width of 20 would start in the second tile
          // at byte 0, in the box at byte 24, and take 56 bytes a row.
          const inTile = ((line - row * tileSide) * tileSide + left - column * tileSide) * 4
          take(key, inTile, ((line - y) * width + left - x) * 4, (right - left) * 4)
        }
      }
  }

  private tileAt(key: string): Tile {
    const known = this.tiles.get(key)
    if (known) return known
    const { base, scratch, width, height } = this
    scratch.clearRect(0, 0, tileSide, tileSide)
    if (base) {
      const [column = 0, row = 0] = key.split(',').map(Number)
      // The base is stretched to the size of the layer and pushed left and up, so that this tile
      // falls on the canvas.
      scratch.drawImage(base, -column * tileSide, -row * tileSide, width, height)
    }
    const tile = scratch.getImageData(0, 0, tileSide, tileSide).data
    this.tiles.set(key, tile)
    return tile
  }
}
