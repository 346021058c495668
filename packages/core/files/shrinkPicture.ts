import { decodePicture } from './decodePicture'

/** Photos are sent in a size that fills any screen. */
export const pictureLimit = 2 * 1024 ** 2
const longestSide = 2048

/** A photo as a JPEG within the limit; null where there is nothing to shrink. */
export async function shrinkPicture(file: File, limit = pictureLimit): Promise<File | null> {
  if (!file.type.startsWith('image/') || file.type === 'image/svg+xml') return null
  const picture = await decodePicture(file)
  if (!picture?.naturalWidth) return null
  const { naturalWidth: width, naturalHeight: height } = picture
  const scale = Math.min(1, longestSide / width, longestSide / height)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const context = canvas.getContext('2d')
  if (!context) return null
  // A JPEG shows black where nothing is.
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  for (let quality = 7; quality >= 1; quality--) {
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality / 10))
    if (!blob) return null
    if (blob.size <= limit || quality === 1) return new File([blob], file.name, { type: 'image/jpeg' })
  }
  return null
}
