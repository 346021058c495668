import { decodePicture } from '~/packages/core/files/decodePicture'

/** As many as a sheet of A4 is printed with. More than that only makes a design slow. */
const largest = 3508
const webp = 'image/webp'

/** A smaller copy of a picture; null where the file itself is better, or cannot be read as one. */
export async function downscaleImageForUpload(
  file: File,
  maxDimension = largest,
  quality = 0.85,
): Promise<File | null> {
  const isFixed = !file.type.startsWith('image/') || file.type === 'image/svg+xml' || file.type === 'image/gif'
  if (typeof document === 'undefined' || isFixed) return null
  const picture = await decodePicture(file)
  const longest = Math.max(picture?.naturalWidth ?? 0, picture?.naturalHeight ?? 0)
  if (!picture || longest === 0) return null
  const scale = Math.min(1, maxDimension / longest)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(picture.naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(picture.naturalHeight * scale))
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, webp, quality))
  if (smaller?.type !== webp || smaller.size >= file.size) return null
  return new File([smaller], `${file.name.replace(/\.[^.]*$/, '') || 'image'}.webp`, { type: webp })
}
