import { formatsOf, isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { storeContent } from '~/modules/files/services/upload/uploadFile'
import type { UploadStep } from '~/modules/files/services/upload/uploadQueue'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { showToast } from '~/shared/ui/showToast'
import type { PersonalClass } from './personalClasses'

const megabyte = 1_048_576
const largest = 100 * megabyte

/** How the queue of uploads brings a file among the person's own. */
const personalUploadStep =
  (assetClass: PersonalClass): UploadStep =>
  async ({ id, file, place: { workspaceId, userId }, storageKey }, folderId, onProgress) => {
    const place = { workspaceId, userId }
    const { metadata } = await storeContent(file, await computeFileChecksum(file), place, id, storageKey, onProgress)
    setBrandAssetsWorkspace(workspaceId)
    await brandAssetsClient.createPersonalAsset({
      id,
      asset_class: assetClass,
      name: file.name.replace(/\.[^.]+$/, '') || file.name,
      file_url: `/storage/v1/object/assets/${metadata.storageKey}`,
      mime_type: typeof metadata.mimeType === 'string' ? metadata.mimeType : file.type,
      file_size: file.size,
      folder_id: folderId,
      data: metadata,
    })
    return 'done'
  }

/** Keeps files among the person's own, and names those that do not belong there. */
export function usePersonalUpload(assetClass: PersonalClass, folderId: string | null) {
  const { t } = useTranslation('common')
  const place = useAssetPlace()
  return function uploadPersonalAssets(files: File[]) {
    const refused = files.filter((file) => !isFileAcceptedForClass(file, assetClass))
    if (refused.length > 0) {
      const names = refused.map(({ name }) => name).join(', ')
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
    const lists = ['dam-personal-assets', 'personal-assets-for-kits']
    if (added.length > 0) uploads.add(added, { ...place, folderId, step: personalUploadStep(assetClass), lists })
  }
}
