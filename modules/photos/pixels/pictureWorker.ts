import type { Box } from '~/shared/drawing/vectors/geometry'

/** Without a width the picture is only made ready. */
export type UnpackOrder = { id: number; src: string; packed: Blob; width: number; part?: Box }
export type PackOrder = { id: number; bitmap: ImageBitmap; type: string; quality?: number }
export type PictureAnswer = { id: number; image?: ImageBitmap; part?: Box; packed?: Blob; problem?: string }

type Whole = { image: Promise<ImageBitmap>; bytes: number; users: number }

/** Whole pictures wait for the next question up to here. */
const mostBytes = 200_000_000
const atOnce = 3

const wholes = new Map<string, Whole>()
const waiting: (() => void)[] = []
let running = 0

function makeRoom(): void {
  let total = [...wholes.values()].reduce((sum, { bytes }) => sum + bytes, 0)
  for (const [src, { users, bytes, image }] of wholes) {
    if (total <= mostBytes) return
    if (users > 0) continue
    wholes.delete(src)
    total -= bytes
    void image.then((bitmap) => bitmap.close())
  }
}

function open(src: string, packed: Blob): Whole {
  const known = wholes.get(src)
  if (known) return known
  const whole: Whole = { image: createImageBitmap(packed), bytes: 0, users: 0 }
  wholes.set(src, whole)
  return whole
}

type Part = { left: number; top: number; wide: number; high: number }

/** By halves, each of which takes the mean of four pixels: as good as the browser's better ways, and much quicker. */
async function shrink(from: ImageBitmap, { left, top, wide, high }: Part, scale: number): Promise<ImageBitmap> {
  if (scale === 1) return createImageBitmap(from, left, top, wide, high)
  const step = Math.max(0.5, scale)
  const size = { resizeWidth: Math.max(1, Math.round(wide * step)), resizeHeight: Math.max(1, Math.round(high * step)) }
  const smaller = await createImageBitmap(from, left, top, wide, high, { ...size, resizeQuality: 'low' })
  if (step === scale) return smaller
  const part = { left: 0, top: 0, wide: smaller.width, high: smaller.height }
  const shrunk = await shrink(smaller, part, scale / step)
  smaller.close()
  return shrunk
}

/** The wanted part of a picture, at most as wide as `width` for the whole of it. */
async function unpack({ id, src, packed, width, part }: UnpackOrder): Promise<PictureAnswer> {
  const whole = open(src, packed)
  whole.users += 1
  try {
    const bitmap = await whole.image
    whole.bytes = bitmap.width * bitmap.height * 4
    if (width === 0) return { id }
    const scale = Math.min(1, width / bitmap.width)
    const wanted = part ?? { x: 0, y: 0, width: 1, height: 1 }
    const left = Math.max(0, Math.floor(wanted.x * bitmap.width))
    const top = Math.max(0, Math.floor(wanted.y * bitmap.height))
    const wide = Math.max(1, Math.min(bitmap.width, Math.ceil((wanted.x + wanted.width) * bitmap.width)) - left)
    const high = Math.max(1, Math.min(bitmap.height, Math.ceil((wanted.y + wanted.height) * bitmap.height)) - top)
    const image = await shrink(bitmap, { left, top, wide, high }, scale)
    const shares = {
      x: left / bitmap.width,
      y: top / bitmap.height,
      width: wide / bitmap.width,
      height: high / bitmap.height,
    }
    return { id, image, ...(part && { part: shares }) }
  } catch (error) {
    wholes.delete(src)
    throw error
  } finally {
    whole.users -= 1
    makeRoom()
  }
}

async function pack({ id, bitmap, type, quality }: PackOrder): Promise<PictureAnswer> {
  const { width, height } = bitmap
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap)
  const packed = await canvas.convertToBlob({ type, quality }).catch(() => {
    // Where the pixels are still with the graphics card, only drawing brings them here.
    const drawn = new OffscreenCanvas(width, height)
    drawn.getContext('2d')?.drawImage(canvas, 0, 0)
    return drawn.convertToBlob({ type, quality })
  })
  return { id, packed }
}

async function answer(order: UnpackOrder | PackOrder): Promise<void> {
  if (running >= atOnce) await new Promise<void>((resolve) => waiting.push(resolve))
  running += 1
  try {
    const done = await ('packed' in order ? unpack(order) : pack(order))
    postMessage(done, { transfer: done.image ? [done.image] : [] })
  } catch (error) {
    postMessage({ id: order.id, problem: String(error) } satisfies PictureAnswer)
  } finally {
    running -= 1
    waiting.shift()?.()
  }
}

addEventListener('message', ({ data }: MessageEvent<UnpackOrder | PackOrder>) => void answer(data))
