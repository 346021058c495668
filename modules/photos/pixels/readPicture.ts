import { decodePicture } from '~/packages/core/files/decodePicture'
import { keepPixels } from './pixelFiles'
import { shownPicture } from '~/packages/core/files/shownPicture'
import { packPixels, preparePixels } from './pictureWork'

export type TakenPicture = { name: string; src: string; width: number; height: number }

export const pictureTypes = 'image/*'

/** Browsers unpack these in a worker; others are drawn once and kept as PNG. */
const isPixels = ({ type }: File) => /^image\/(png|jpeg|webp|gif|avif|bmp)$/.test(type)

export const withoutEnding = (name: string) => name.replace(/\.[^.]{1,5}$/, '')

/** Reads no more than the head of the file: the worker unpacks it once it is shown. */
async function sizeOf(file: File) {
  const picture = new Image()
  const address = URL.createObjectURL(file)
  try {
    await new Promise((resolve, reject) => {
      picture.addEventListener('load', resolve)
      picture.addEventListener('error', reject)
      picture.src = address
    })
    return { width: picture.naturalWidth, height: picture.naturalHeight }
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Drawings have no pixels of their own: so many along the longer side keep them sharp where they are enlarged. */
const longestDrawn = 2400

/** Others are drawn once, in the size that they have. */
async function drawPixels(file: File) {
  const picture = await decodePicture(file)
  if (!picture) return undefined
  const { naturalWidth: width, naturalHeight: height } = picture
  if (!width || !height) return undefined
  const scale = file.type.startsWith('image/svg') ? Math.max(1, longestDrawn / Math.max(width, height)) : 1
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: Math.round(width * scale), height: Math.round(height * scale) })
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return { width, height, pixels: await packPixels(canvas) }
}

/** Takes a picture file into a photo; undefined where the browser can't show it. */
export async function readPicture(given: File, workspaceId: string): Promise<TakenPicture | undefined> {
  const file = isPixels(given) ? given : await shownPicture(given)
  if (!file) return undefined
  const read: { width: number; height: number; pixels?: Blob } | undefined = isPixels(file)
    ? await sizeOf(file)
    : await drawPixels(file)
  if (!read?.width || !read.height) return undefined
  const { width, height, pixels = file } = read
  const src = await keepPixels(pixels, workspaceId, { width, height })
  preparePixels(src, pixels)
  return { name: withoutEnding(file.name), src, width, height }
}
