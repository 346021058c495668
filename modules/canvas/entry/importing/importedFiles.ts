import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { type UploadedMedia, uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'

/** Stores pictures and typefaces that come in with a design. Colleagues see them only once they are listed as its own. */
export function importedFiles(userId: string) {
  const stored: (UploadedMedia & { name: string })[] = []
  return {
    async store(file: File): Promise<UploadedMedia | null> {
      const media = await uploadToAssetsBucket(file, userId)
      if (media) stored.push({ ...media, name: file.name })
      return media
    },
    list: (place: { workspaceId: string | null; designId: string }) =>
      Promise.all(stored.map((file) => assetTracker({ ...file, ...place, userId }))),
  }
}
