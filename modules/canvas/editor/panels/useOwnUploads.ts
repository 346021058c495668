/*
 * Gives a function that takes files and keeps them among the person's uploads. Offline they are
 * stored one after another; online they are sorted into videos, drawings and pictures, and each
 * group goes to its own upload. The function does not wait for those uploads to end.
 */
import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { usePersonalUpload } from '~/modules/brand/services/usePersonalUpload'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { keepPicture } from './keepPicture'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'

/** Keeps files among the person's own. How far each of them is shows where all uploads do. */
export function useOwnUploads() {
  const keepPictures = usePersonalUpload('image', null, downscaleImageForUpload)
  const keepDrawings = usePersonalUpload('element', null)
  const keepVideos = usePersonalUpload('video', null)
  const place = useAssetPlace()
  return async (files: File[]): Promise<void> => {
    // A file that could not be stored is skipped and the next one still gets its turn. The name
    // loses its last ending only: plan.v2.png becomes plan.v2.
    if (!onlineMonitor.online) {
      for (const file of files) {
        // Their queue keeps them in this order, also when the page is closed meanwhile.
        // oxlint-disable-next-line no-await-in-loop
        const stored = await uploadToAssetsBucket(file, place.userId)
        // oxlint-disable-next-line no-await-in-loop
        if (stored) await keepPicture({ ...stored, name: file.name.replace(/\.[^.]+$/, '') }, place)
      }
      return
    }
    // Foreign pictures are replaced by what shownPicture makes of them, or stay as they are if it
    // gives nothing. Sorting has to come after this, since the type may differ.
    const shown = await Promise.all(
      files.map(async (file) => (isForeignPicture(file) && (await shownPicture(file))) || file),
    )
    const videos = shown.filter(({ type }) => type.startsWith('video/'))
    // A file that is accepted as both goes with the pictures.
    const drawings = shown.filter(
      (file) => !isFileAcceptedForClass(file, 'image') && isFileAcceptedForClass(file, 'element'),
    )
    // Takes all the rest, so no file is dropped without a word.
    const pictures = shown.filter((file) => !videos.includes(file) && !drawings.includes(file))
    if (videos.length > 0) keepVideos(videos)
    if (drawings.length > 0) keepDrawings(drawings)
    if (pictures.length > 0) keepPictures(pictures)
  }
}
