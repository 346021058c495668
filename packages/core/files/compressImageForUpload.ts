import { decodePicture } from './decodePicture'

type Options = { maxDimension?: number; quality?: number }
export type CompressedImage = { file: File; width: number; height: number }

/** Drawings stay sharp at any size, and moving pictures would stand still. */
const kept = new Set(['image/svg+xml', 'image/gif'])

function isSeeThrough(context: CanvasRenderingContext2D, { width, height }: HTMLCanvasElement): boolean {
  const { data } = context.getImageData(0, 0, width, height)
  for (let alpha = 3; alpha < data.length; alpha += 4) if (data[alpha] !== 255) return true
  return false
}

/** A photo in the size and form that pages need; null where the file itself is better. */
export async function compressImageForUpload(
  file: File,
  { maxDimension = 1600, quality = 0.8 }: Options = {},
): Promise<CompressedImage | null> {
  if (typeof document === 'undefined' || !file.type.startsWith('image/') || kept.has(file.type)) return null
  const picture = await decodePicture(file)
  if (!picture?.naturalWidth || !picture.naturalHeight) return null
  const { naturalWidth, naturalHeight } = picture
  const scale = Math.min(1, maxDimension / naturalWidth, maxDimension / naturalHeight)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(naturalHeight * scale))
  const context = canvas.getContext('2d')
  if (!context) return null
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  // A JPEG would show black where nothing is.
  const [type, ending] =
    file.type !== 'image/jpeg' && isSeeThrough(context, canvas) ? ['image/webp', '.webp'] : ['image/jpeg', '.jpg']
  const made = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))
  if (made?.type !== type || (scale === 1 && made.size >= file.size)) return null
  const name = file.name.replace(/\.(png|webp|bmp|tiff?|hei[cf]|avif)$/i, ending)
  return { file: new File([made], name, { type }), width: canvas.width, height: canvas.height }
}
