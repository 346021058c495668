import { comma } from '~/packages/core/languages/comma'
import { megabyte } from '~/packages/core/files/megabyte'
import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import { typeOf } from '~/modules/files/services/upload/uploadFile'
import { store } from '~/packages/core/files/store'
import type { UploadStep } from '~/modules/files/services/upload/uploadQueue'
import { uploads } from '~/modules/files/services/upload/uploads'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { showToast } from '~/shared/ui/showToast'
import { readFileMetadata } from './brandFile'
import { formatsOf, isFileAcceptedForClass } from './fileClasses'

const largest = 100 * megabyte

/** Makes the file that is stored of the one that was chosen. */
type Prepare = (file: File) => Promise<File | null | undefined>

/** How the queue of uploads brings a file among the person's own, where nobody else reads it. */
const personalUploadStep =
  (assetClass: string, prepare?: Prepare): UploadStep =>
  async (item, folderId, onProgress) => {
    const { id, place } = item
    if (item.file.size === 0) throw new Error('The file is empty')
    const shown = (isForeignPicture(item.file) && (await shownPicture(item.file))) || item.file
    const file = (prepare && (await prepare(shown))) || shown
    const storageKey = (item.storageKey ??= userAssetStorageKey(place.userId, file.name))
    const thumbKey = `${storageKey.replace(/\.\w+$/, '')}-320.webp`
    const mimeType = typeOf(file)
    const content = mimeType === file.type ? file : new Blob([file], { type: mimeType })
    const [previews] = await Promise.all([makePreviews(file), store(storageKey, content, 'assets', onProgress)])
    if (previews?.thumb320) await store(thumbKey, previews.thumb320)
    setBrandAssetsWorkspace(place.workspaceId)
    await brandAssetsClient.createPersonalAsset({
      id,
      asset_class: assetClass,
      name: file.name.replace(/\.[^.]+$/, '') || file.name,
      file_url: `/storage/v1/object/assets/${storageKey}`,
      mime_type: mimeType || null,
      file_size: file.size,
      folder_id: folderId,
      data: { ...readFileMetadata(file, previews ?? undefined), storageKey, ...(previews?.thumb320 && { thumbKey }) },
    })
    return 'done'
  }

export const personalLists = ['dam-personal-assets', 'dam-personal-folders', 'personal-assets-for-kits']

/** Keeps files among the person's own, and names those that do not belong there. */
export function usePersonalUpload(assetClass: string, folderId: string | null, prepare?: Prepare) {
  const { t } = useTranslation('common')
  const place = useAssetPlace()
  return function uploadPersonalAssets(files: File[]) {
    const refused = files.filter((file) => !isFileAcceptedForClass(file, assetClass))
    if (refused.length > 0) {
      const names = refused.map(({ name }) => name).join(comma())
      showToast({
        kind: 'error',
        title:
          assetClass === 'audio'
            ? t('brandHub.onlyAudioAllowed', 'Only audio files are allowed. Rejected: {{names}}', { names })
            : t(
                'brand:brandHub.filesRejectedWrongType',
                'Some files were skipped — only {{formats}} are allowed here. Rejected: {{names}}',
                { formats: formatsOf(assetClass), names },
              ),
      })
    }
    const right = files.filter((file) => !refused.includes(file))
    for (const { name } of right.filter(({ size }) => size > largest))
      showToast({
        kind: 'error',
        title: t('assetUpload.fileExceedsLimit', 'File "{{name}}" exceeds {{size}}MB limit', {
          name,
          size: Math.round(largest / megabyte),
        }),
      })
    const added = right.filter(({ size }) => size <= largest).map((file) => ({ file }))
    if (added.length > 0)
      uploads.add(added, { ...place, folderId, step: personalUploadStep(assetClass, prepare), lists: personalLists })
  }
}
