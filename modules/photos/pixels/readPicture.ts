import { decodePicture } from '~/packages/core/files/decodePicture'
import { keepPixels } from './pixelFiles'
import { packPixels } from './pictureWork'

export type TakenPicture = { name: string; src: string; width: number; height: number }

export const pictureTypes = 'image/*'

/** Browsers unpack these in a worker; others are drawn once and kept as PNG. */
const isPixels = ({ type }: File) => /^image\/(png|jpeg|webp|gif|avif|bmp)$/.test(type)

const withoutEnding = (name: string) => name.replace(/\.[^.]{1,5}$/, '')

/** Takes a picture file into a photo; undefined where the browser can't show it. */
export async function readPicture(file: File, workspaceId: string): Promise<TakenPicture | undefined> {
  const picture = await decodePicture(file)
  if (!picture) return undefined
  const { naturalWidth: width, naturalHeight: height } = picture
  if (!width || !height) return undefined
  let pixels: Blob = file
  if (!isPixels(file)) {
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width, height })
    canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height)
    pixels = await packPixels(canvas)
  }
  return { name: withoutEnding(file.name), src: await keepPixels(pixels, workspaceId), width, height }
}
