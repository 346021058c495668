import { megabyte } from '~/packages/core/files/megabyte'
import { pictureLimit, shrinkPicture } from '~/packages/core/files/shrinkPicture'

/** Above this a file is made smaller, if it can be. */
export const compressionLimit = 50 * megabyte

const isPhoto = ({ type }: File) => type.startsWith('image/') && !/svg|gif/.test(type)
export const isCompressible = (file: File): boolean => isPhoto(file) || file.type.startsWith('video/')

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
      ? await shrinkPicture(file)
      : isLarge && file.type.startsWith('video/')
        ? // A film in a form that this browser cannot read goes as it is.
          await shrinkFilm(file).catch(() => null)
        : null
  return smaller && smaller.size < file.size ? smaller : file
}
