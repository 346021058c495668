import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Artwork, FittedLook, Quad } from '~/modules/photos/model/fitted'
import { answerOrders } from '~/modules/photos/pixels/askWorker'
import { maskBounds } from '~/modules/photos/selections/photoSelection'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { boxOfQuad } from './quads'
import { drawMockupProjection, type Sight } from './drawFitted'

export type FittingOrder =
  /** What lies below, as all of the photo, and what the design is kept to. */
  | { kind: 'ground'; width: number; base: ImageBitmap; limit?: { image: ImageBitmap; box: Box } }
  | { kind: 'artwork'; src: string; image: ImageBitmap }
  | { kind: 'draw'; look: FittedLook; corners: Quad; sight: Sight }
  /** As it will be part of the photo, whose size this is. */
  | { kind: 'render'; look: FittedLook; corners: Quad; size: { width: number; height: number } }

export type FittingAnswer = {
  /** Pixels for the stage, and where they belong. */
  patch?: { data: Uint8ClampedArray<ArrayBuffer>; part: Box }
  rendered?: { packed: Blob; box: Box }
}

const mostPixels = 16_000_000

const artworks = new Map<string, ImageBitmap>()
const textures = new Map<string, PixelBuffer>()
let ground: Extract<FittingOrder, { kind: 'ground' }> | undefined

function contextOf(width: number, height: number): OffscreenCanvasRenderingContext2D {
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('This browser draws no canvas')
  context.imageSmoothingQuality = 'high'
  return context
}

const pixelsOf = (context: OffscreenCanvasRenderingContext2D): PixelBuffer => {
  const { width, height } = context.canvas
  return new PixelBuffer(width, height, context.getImageData(0, 0, width, height).data)
}

/** In a few sizes, so that it is not drawn anew with each movement. */
function read({ src, turn = 0 }: Artwork, wide: number): PixelBuffer | undefined {
  const image = artworks.get(src)
  if (!image) return undefined
  const isOnSide = turn % 180 !== 0
  const own = isOnSide ? image.height : image.width
  const scale = Math.min(1, 2 ** (Math.ceil(2 * Math.log2(wide / own)) / 2))
  const key = `${src} ${turn} ${scale}`
  const known = textures.get(key)
  if (known) return known
  const [width, height] = [Math.max(1, Math.round(image.width * scale)), Math.max(1, Math.round(image.height * scale))]
  const context = isOnSide ? contextOf(height, width) : contextOf(width, height)
  context.translate(context.canvas.width / 2, context.canvas.height / 2)
  context.rotate((turn * Math.PI) / 180)
  context.drawImage(image, -width / 2, -height / 2, width, height)
  const texture = pixelsOf(context)
  if (textures.size > 12) textures.clear()
  textures.set(key, texture)
  return texture
}

const mostOfFace = 1600

/** A design somewhere on a face of a box; behind it the same one covers the face, so that no gap shows. */
function readFace({ src, turn = 0, scale = 100, x = 0, y = 0 }: Artwork, width: number, height: number) {
  const image = artworks.get(src)
  if (!image) return undefined
  const smaller = Math.min(1, mostOfFace / Math.max(width, height))
  const [wide, high] = [Math.max(1, Math.round(width * smaller)), Math.max(1, Math.round(height * smaller))]
  const context = contextOf(wide, high)
  const isOnSide = turn % 180 !== 0
  const cover = isOnSide
    ? Math.max(wide / image.height, high / image.width)
    : Math.max(wide / image.width, high / image.height)
  const draw = (size: number, left: number, top: number) => {
    context.setTransform(1, 0, 0, 1, left, top)
    context.rotate((turn * Math.PI) / 180)
    context.scale(size, size)
    context.drawImage(image, -image.width / 2, -image.height / 2)
  }
  draw(cover, wide / 2, high / 2)
  draw((cover * scale) / 100, (0.5 + x / 100) * wide, (0.5 + y / 100) * high)
  return pixelsOf(context)
}

function readGround({ x, y, width, height, scale }: Sight): PixelBuffer {
  const context = contextOf(width, height)
  // Where nothing lies below, the design keeps its colours.
  context.fillStyle = '#808080'
  context.fillRect(0, 0, width, height)
  if (ground) {
    const size = scale * (ground.width / ground.base.width)
    context.drawImage(ground.base, -x * scale, -y * scale, ground.base.width * size, ground.base.height * size)
  }
  return pixelsOf(context)
}

const glance = 24

/** What lies below, without its own colour: a white cup makes no design lighter, only the light on it does. */
function lightAround(corners: Quad): (part: Sight) => PixelBuffer {
  const { x, y, width, height } = boxOfQuad(corners)
  const scale = glance / Math.max(1, width, height)
  const size = { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) }
  const { data } = readGround({ x, y, ...size, scale })
  let sum = 0
  for (let at = 0; at < data.length; at += 4) sum += (data[at] ?? 0) + (data[at + 1] ?? 0) + (data[at + 2] ?? 0)
  const by = 127.5 - sum / ((data.length / 4) * 3)
  return (part) => {
    const light = readGround(part)
    for (let at = 0; at < light.data.length; at++) light.data[at] = (light.data[at] ?? 0) + by
    return light
  }
}

/** Leaves what lies within the selection. The finished layer has it as its mask. */
function keepWithin(image: PixelBuffer, part: Box, { x, y, scale }: Sight): void {
  if (!ground?.limit) return
  const { image: limit, box } = ground.limit
  const context = contextOf(image.width, image.height)
  const [left, top] = [(box.x - x) * scale - part.x, (box.y - y) * scale - part.y]
  context.drawImage(limit, left, top, box.width * scale, box.height * scale)
  const { data } = pixelsOf(context)
  for (let at = 3; at < data.length; at += 4) image.data[at] = ((image.data[at] ?? 0) * (data[at] ?? 0)) / 255
}

/** Without the clear margins around a design that covers only a part of its surface. */
function shownPart({ data, width, height }: PixelBuffer): Box | null {
  const opacity = new Uint8Array(width * height)
  for (let at = 0; at < opacity.length; at++) opacity[at] = data[at * 4 + 3] ?? 0
  return maskBounds(opacity, width, height)
}

async function work(order: FittingOrder): Promise<{ answer: FittingAnswer; transfer?: Transferable[] }> {
  if (order.kind === 'ground') {
    ground = order
    return { answer: {} }
  }
  if (order.kind === 'artwork') {
    artworks.set(order.src, order.image)
    return { answer: {} }
  }
  const { look, corners } = order
  const readBase = lightAround(corners)
  if (order.kind === 'draw') {
    const drawn = drawMockupProjection(look, corners, order.sight, { read, readFace, readBase })
    if (!drawn) return { answer: {} }
    keepWithin(drawn.image, drawn.part, order.sight)
    const data = new Uint8ClampedArray(drawn.image.data)
    return { answer: { patch: { data, part: drawn.part } }, transfer: [data.buffer] }
  }
  const { width, height } = order.size
  const xs = corners.map(({ x }) => Math.min(width, Math.max(0, x)))
  const ys = corners.map(({ y }) => Math.min(height, Math.max(0, y)))
  const area = (Math.max(...xs) - Math.min(...xs)) * (Math.max(...ys) - Math.min(...ys))
  const scale = Math.min(1, Math.sqrt(mostPixels / Math.max(1, area)))
  const drawn = drawMockupProjection(look, corners, { x: 0, y: 0, width, height, scale }, { read, readFace, readBase })
  if (!drawn) return { answer: {} }
  const { image, part } = drawn
  const shown = shownPart(image)
  if (!shown) return { answer: {} }
  const context = contextOf(shown.width, shown.height)
  const pixels = new ImageData(new Uint8ClampedArray(image.data), image.width, image.height)
  context.putImageData(pixels, -shown.x, -shown.y)
  const box = {
    x: (part.x + shown.x) / scale,
    y: (part.y + shown.y) / scale,
    width: shown.width / scale,
    height: shown.height / scale,
  }
  return { answer: { rendered: { packed: await context.canvas.convertToBlob({ type: 'image/png' }), box } } }
}

answerOrders(work)
