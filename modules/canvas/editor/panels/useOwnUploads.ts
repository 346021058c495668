import { shownPicture } from '~/modules/canvas/tools/setPicture'
import { isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { usePersonalUpload } from '~/modules/brand/services/usePersonalUpload'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'

const isForeign = ({ name }: File) => /\.tiff?$/i.test(name)

/** Keeps files among the person's own. How far each of them is shows where all uploads do. */
export function useOwnUploads() {
  const keepPictures = usePersonalUpload('image', null, downscaleImageForUpload)
  const keepDrawings = usePersonalUpload('element', null)
  const keepVideos = usePersonalUpload('video', null)
  return async (files: File[]): Promise<void> => {
    const shown = await Promise.all(files.map(async (file) => (isForeign(file) && (await shownPicture(file))) || file))
    const videos = shown.filter(({ type }) => type.startsWith('video/'))
    const drawings = shown.filter(
      (file) => !isFileAcceptedForClass(file, 'image') && isFileAcceptedForClass(file, 'element'),
    )
    const pictures = shown.filter((file) => !videos.includes(file) && !drawings.includes(file))
    if (videos.length > 0) keepVideos(videos)
    if (drawings.length > 0) keepDrawings(drawings)
    if (pictures.length > 0) keepPictures(pictures)
  }
}
