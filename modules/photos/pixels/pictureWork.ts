import { decodePicture } from '~/packages/core/files/decodePicture'
import type { Painted } from '~/modules/photos/model/painted'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { layTiles } from './layTiles'
import { readPixels, smallCopyOf, smallWidth, waitingPixels } from './pixelFiles'
import type { PackOrder, PictureAnswer, UnpackOrder } from './pictureWorker'

type Pixels = CanvasImageSource & { width: number; height: number }

/** A part of a picture that comes from a file of its own: which pixels there, and where they lie in the picture. */
export type Piece = { image: Pixels; from: Box; to: Box }

/** What a layer shows, unpacked as large as it is wanted. */
export type Picture = {
  image: Pixels
  /** The part of the whole picture that it holds, as shares; all of it where this is absent. */
  part?: Box
  /** In place of the image, where each of its pixels becomes one of the photo. */
  pieces?: Piece[]
  /** Others may still show it: whoever needs it no more says so, and doesn't close it. */
  release?: () => void
}

type Asked = { resolve: (answer: PictureAnswer) => void; reject: (error: Error) => void }

const asked = new Map<number, Asked>()
let worker: Worker | undefined
let lastId = 0

/** One worker for all pictures of the page: it keeps whole ones for the next question. */
function openWorker(): Worker {
  const opened = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module' })
  opened.addEventListener('message', ({ data }: MessageEvent<PictureAnswer>) => {
    const question = asked.get(data.id)
    asked.delete(data.id)
    if (data.problem) question?.reject(new Error(data.problem))
    else question?.resolve(data)
  })
  opened.addEventListener('error', ({ message }) => {
    for (const { reject } of asked.values()) reject(new Error(message))
    asked.clear()
    worker = undefined
  })
  return opened
}

type Order = Omit<UnpackOrder, 'id'> | Omit<PackOrder, 'id'>

function ask(order: Order, transfer: Transferable[] = []): Promise<PictureAnswer> {
  worker ??= openWorker()
  const id = ++lastId
  worker.postMessage({ ...order, id }, transfer)
  return new Promise((resolve, reject) => asked.set(id, { resolve, reject }))
}

/** Begins to unpack a picture that is about to be shown. */
export function preparePixels(src: string, packed: Blob): void {
  ask({ src, packed, width: 0 }).catch(() => undefined)
}

/** Packed files by their address, so that another size of a picture needs no second request. */
const packedFiles = new Map<string, Promise<Blob>>()

function packedFile(src: string): Promise<Blob> {
  const known = packedFiles.get(src)
  if (known) return known
  const reading = readPixels(src)
  packedFiles.set(src, reading)
  reading.catch(() => packedFiles.delete(src))
  return reading
}

/** Drawings are read by the page alone, in the size that is wanted. */
async function unpackDrawing(packed: Blob, width: number): Promise<Picture> {
  const drawing = await decodePicture(new File([packed], 'drawing.svg', { type: packed.type }))
  if (!drawing) throw new Error('The drawing could not be read')
  const { naturalWidth, naturalHeight } = drawing
  const scale = Math.min(1, width / naturalWidth)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(naturalHeight * scale))
  canvas.getContext('2d')?.drawImage(drawing, 0, 0, canvas.width, canvas.height)
  return { image: canvas }
}

/** Unpacks the wanted part of a picture, at most as wide as `width` for the whole of it, with what was painted on it. */
export async function unpackPixels(src: string, width: number, part?: Box, painted?: Painted): Promise<Picture> {
  if (!painted) return unpackPicture(src, width, part)
  const wide = Math.min(width, painted.width)
  const picture = await unpackPicture(src, wide, part)
  return layTiles(picture, wide, painted, (tile, tileWidth) => unpackPicture(tile, tileWidth))
}

async function unpackPicture(src: string, width: number, part?: Box): Promise<Picture> {
  const small = width <= smallWidth ? smallCopyOf(src) : undefined
  if (small && !(await waitingPixels(src))) {
    const picture = await unpackFile(small, width, part).catch(() => undefined)
    if (picture) return picture
  }
  return unpackFile(src, width, part)
}

async function unpackFile(src: string, width: number, part?: Box): Promise<Picture> {
  const packed = await packedFile(src)
  if (packed.type.startsWith('image/svg')) return unpackDrawing(packed, width)
  const { image, part: held } = await ask({ src, packed, width, part })
  if (!image) throw new Error('The picture could not be unpacked')
  return { image, part: held }
}

/** All of a painted part. The browser unpacks several at a time, and nobody asks for another size of them. */
export const unpackTile = async (src: string): Promise<Picture> => ({
  image: await createImageBitmap(await packedFile(src)),
})

/** A canvas as a file. */
export async function packPixels(canvas: ImageBitmapSource, type = 'image/png', quality?: number): Promise<Blob> {
  const bitmap = await createImageBitmap(canvas)
  const { packed } = await ask({ bitmap, type, quality }, [bitmap])
  if (!packed) throw new Error('The picture could not be packed')
  return packed
}

/** After the last editor was left. */
export function closePictures(): void {
  if (asked.size > 0) return
  worker?.terminate()
  worker = undefined
  packedFiles.clear()
}
