import { decodePicture } from '~/packages/core/files/decodePicture'

const megabyte = 1024 ** 2
/** Above this a file is made smaller, if it can be. */
export const compressionLimit = 50 * megabyte
/** Photos are sent in a size that fills any screen. */
const pictureLimit = 2 * megabyte
const longestSide = 2048

const isPhoto = ({ type }: File) => type.startsWith('image/') && !/svg|gif/.test(type)
export const isCompressible = (file: File): boolean => isPhoto(file) || file.type.startsWith('video/')

/** A photo as a JPEG within the limit; null where there is nothing to shrink. */
export async function shrinkImageForUpload(file: File, limit = pictureLimit): Promise<File | null> {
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

/** A film in 720 lines, which is what a conversation needs. */
async function shrinkFilm(file: File): Promise<File | null> {
  const { ALL_FORMATS, BlobSource, BufferTarget, Conversion, Input, Mp4OutputFormat, Output } =
    await import('mediabunny')
  const input = new Input({ source: new BlobSource(file), formats: ALL_FORMATS })
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const conversion = await Conversion.init({
    input,
    output,
    video: { height: 720, fit: 'contain', bitrate: 2_000_000 },
  })
  if (!conversion.isValid) return null
  await conversion.execute()
  const name = `${file.name.replace(/\.\w+$/, '')}.mp4`
  return target.buffer && new File([target.buffer], name, { type: 'video/mp4' })
}

/** The file as it is sent. A photo is made smaller anyway, a film only where it is too large. */
export async function prepareFile(file: File): Promise<File> {
  const isLarge = file.size > compressionLimit
  const smaller =
    isPhoto(file) && file.size > pictureLimit
      ? await shrinkImageForUpload(file)
      : isLarge && file.type.startsWith('video/')
        ? // A film in a form that this browser cannot read goes as it is.
          await shrinkFilm(file).catch(() => null)
        : null
  return smaller && smaller.size < file.size ? smaller : file
}
