import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { typeOf } from '~/modules/files/services/upload/uploadFile'
import { store, type OnProgress } from '~/packages/core/files/store'
import type { UploadStep } from '~/modules/files/services/upload/uploadQueue'
import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { readFileMetadata } from '~/modules/brand/services/brandFile'

type Place = {
  workspaceId: string
  /** It lies in a folder for some people: then only they get an address of the file. */
  isPrivate: boolean
}

/** Stores the file of an asset with its small pictures, and gives what the asset keeps of it. */
export async function storeBrandFile(
  given: File,
  assetId: string,
  { workspaceId, isPrivate }: Place,
  onProgress?: OnProgress,
) {
  // Brand files stand in designs and on websites, where every browser has to show them.
  const file = (isForeignPicture(given) && (await shownPicture(given))) || given
  const bucket = isPrivate ? 'assets' : 'brand-assets'
  const storageKey = userAssetStorageKey(`${workspaceId}/brand_hub_assets/${assetId}`, file.name)
  const mimeType = typeOf(file)
  const content = mimeType === file.type ? file : new Blob([file], { type: mimeType })
  const keep = async (size: string, picture: Blob | null | undefined) => {
    if (!picture) return null
    const key = `${storageKey.replace(/\.\w+$/, '')}-${size}.webp`
    await store(key, picture, bucket)
    return key
  }
  const [checksum, previews] = await Promise.all([
    computeFileChecksum(file),
    makePreviews(file),
    store(storageKey, content, bucket, onProgress),
  ])
  const [thumbKey, previewKey] = await Promise.all([
    keep('320', previews?.thumb320),
    keep('1600', previews?.preview1600),
  ])
  return {
    file_url: `/storage/v1/object/${isPrivate ? '' : 'public/'}${bucket}/${storageKey}`,
    mime_type: mimeType || null,
    file_size: file.size,
    checksum,
    data: {
      ...readFileMetadata(file, previews ?? undefined),
      storageKey: isPrivate ? storageKey : null,
      thumbKey,
      previewKey,
    },
  }
}

/** A logo for the library of the brand. */
export async function addLogo(file: File, id: string, workspaceId: string) {
  const content = await storeBrandFile(file, id, { workspaceId, isPrivate: false })
  setBrandAssetsWorkspace(workspaceId)
  const name = file.name.replace(/\.[^.]+$/, '') || file.name
  return (await brandAssetsClient.createBrandAsset({ id, name, asset_class: 'logo', ...content })).data
}

/** Puts a file in the place of the one that an asset has. */
export async function replaceBrandHubAssetFile(id: string, file: File, place: Place, onProgress?: OnProgress) {
  const content = await storeBrandFile(file, id, place, onProgress)
  setBrandAssetsWorkspace(place.workspaceId)
  await brandAssetsClient.updateBrandAsset(id, content)
}

/** How the queue of uploads brings a file into a section of the brand. */
export const brandUploadStep =
  (assetClass: string, isPrivate: boolean): UploadStep =>
  async ({ id, file, choice, duplicate, place: { workspaceId } }, folderId, onProgress) => {
    const place = { workspaceId, isPrivate }
    setBrandAssetsWorkspace(workspaceId)
    if (!choice) {
      const found = await brandAssetsClient.checkDuplicateAsset(await computeFileChecksum(file), assetClass)
      // An earlier try may have got through without an answer.
      if (found.duplicateAssetId === id) return 'done'
      if (found.isDuplicate) {
        return {
          isDuplicate: true,
          assetId: found.duplicateAssetId ?? undefined,
          assetName: found.duplicateAssetName ?? undefined,
          folderName: found.duplicateFolderName,
          canEdit: found.canEdit,
        }
      }
    }
    if (choice === 'replace' && duplicate?.assetId && duplicate.canEdit) {
      await replaceBrandHubAssetFile(duplicate.assetId, file, place, onProgress)
      return 'done'
    }
    const content = await storeBrandFile(file, id, place, onProgress)
    const name = file.name.replace(/\.[^.]+$/, '') || file.name
    await brandAssetsClient.createBrandAsset({ id, name, asset_class: assetClass, folder_id: folderId, ...content })
    return 'done'
  }
