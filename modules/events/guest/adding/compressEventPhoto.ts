import { decodePicture } from '~/packages/core/files/decodePicture'

/** Smaller files are sent as they are; the server takes out of them where they were taken. */
const threshold = 500 * 1024
const longestSide = 2048
const quality = 0.82

/** A photo as small as any screen needs it. Whatever can't be made smaller stays what it was. */
export async function compressEventPhoto(file: File): Promise<File> {
  if (!file.type.startsWith('image/') || file.size < threshold) return file
  const picture = await decodePicture(file)
  if (!picture?.naturalWidth) return file
  const { naturalWidth, naturalHeight } = picture
  const scale = Math.min(1, longestSide / naturalWidth, longestSide / naturalHeight)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(naturalWidth * scale)
  canvas.height = Math.round(naturalHeight * scale)
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const made = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  return made && made.size < file.size
    ? new File([made], file.name, { type: 'image/jpeg', lastModified: Date.now() })
    : file
}
