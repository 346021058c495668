import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import { isForeignPicture } from '~/packages/core/files/shownPicture'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { store, type OnProgress } from '~/packages/core/files/store'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { ownChange } from '~/shared/live/ownChanges'
import { changeRow } from '~/shared/records/changeRow'

export type UploadPlace = {
  workspaceId: string
  userId: string
  folderId: string | null
  /** Among the person's own files, apart from those of the team. */
  isPersonal?: boolean
}
export type DuplicateCheckResult = {
  isDuplicate: boolean
  assetId?: string
  assetName?: string
  folderId?: string | null
  folderName?: string | null
  canView?: boolean
  canEdit?: boolean
}

/** Whether this content is there already. A check that fails holds nothing up. */
export async function checkDuplicateAsset(
  checksum: string,
  size: number,
  { workspaceId, userId, isPersonal }: UploadPlace,
): Promise<DuplicateCheckResult> {
  const { data } = await backendClient.rpc('check_duplicate_asset_v2', {
    p_workspace_id: workspaceId,
    p_checksum: checksum,
    p_size: size,
    p_scope: isPersonal ? 'personal' : 'workspace',
    p_user_id: userId,
  })
  const found = data?.[0]
  if (!found?.is_duplicate) return { isDuplicate: false }
  return {
    isDuplicate: true,
    assetId: found.duplicate_asset_id,
    assetName: found.duplicate_asset_name,
    folderId: found.duplicate_folder_id,
    folderName: found.duplicate_folder_name,
    canView: found.can_view,
    canEdit: found.can_edit,
  }
}

/** Everything about a stored file that its row keeps. */
export type StoredContent = {
  size: number
  checksum: string
  type: string
  metadata: { storageKey: string; [name: string]: Json }
}

/** Browsers know no kind for some endings. */
const endings: Record<string, string> = {
  csv: 'text/csv',
  md: 'text/markdown',
  heic: 'image/heic',
  heif: 'image/heif',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  ttf: 'font/ttf',
  otf: 'font/otf',
  woff: 'font/woff',
  woff2: 'font/woff2',
}
export const typeOf = (file: File) => file.type || (endings[file.name.split('.').at(-1)?.toLowerCase() ?? ''] ?? '')

/** Where a picture of a file lies: whoever sees the file reads what lies below its id. */
const previewKey = (workspaceId: string, assetId: string, size: string) =>
  `${workspaceId}/assets/${assetId}/${crypto.randomUUID().slice(0, 8)}-${size}.webp`

/** Makes and stores the two pictures of a file, as far as it has any. */
export async function storePreviews(file: File, workspaceId: string, assetId: string) {
  const made = await makePreviews(file)
  if (!made) return {}
  const { thumb320, preview1600, width, height } = made
  const thumbKey = thumb320 && previewKey(workspaceId, assetId, '320')
  const largeKey = preview1600 && previewKey(workspaceId, assetId, '1600')
  await Promise.all([thumbKey && store(thumbKey, thumb320), largeKey && store(largeKey, preview1600)])
  return {
    ...(width && height && { width, height }),
    ...(thumbKey && { thumbKey }),
    ...(largeKey && { previewKey: largeKey }),
  }
}

/** Word files are laid out on pages for their pictures, photos of phones converted. Nobody waits for that: they follow once the file is listed. */
const isDrawnLater = (file: File) => /\.docx$/i.test(file.name) || isForeignPicture(file)

async function followWithPreviews(id: string, file: File, workspaceId: string, storageKey: string): Promise<void> {
  const previews = await storePreviews(file, workspaceId, id)
  if (!('thumbKey' in previews)) return
  const { data } = await backendClient.from('assets').select('metadata').eq('id', id).maybeSingle().throwOnError()
  const metadata = jsonObject(data?.metadata)
  // There may be a newer version by now.
  if (metadata.storageKey === storageKey) await changeRow('assets', id, { metadata: { ...metadata, ...previews } })
}

function startPreviews(id: string, file: File, workspaceId: string, { metadata }: StoredContent): void {
  if (!isDrawnLater(file)) return
  followWithPreviews(id, file, workspaceId, metadata.storageKey).catch((error: unknown) =>
    console.warn('[upload] no preview:', error),
  )
}

/** Stores a file with its pictures. The row that shows it to others comes after. */
export async function storeContent(
  file: File,
  checksum: string,
  { workspaceId, userId }: Pick<UploadPlace, 'workspaceId' | 'userId'>,
  assetId: string,
  storageKey = userAssetStorageKey(userId, file.name),
  onProgress?: OnProgress,
): Promise<StoredContent> {
  const mimeType = typeOf(file)
  const [previews] = await Promise.all([
    isDrawnLater(file)
      ? {}
      : storePreviews(file, workspaceId, assetId).catch((error: unknown) => {
          console.warn('[upload] no preview:', error)
          return {}
        }),
    store(storageKey, mimeType === file.type ? file : new Blob([file], { type: mimeType }), 'assets', onProgress),
  ])
  return { size: file.size, checksum, type: assetTypeOf(mimeType), metadata: { storageKey, mimeType, ...previews } }
}

/** Lists a stored file in a folder. */
export async function addAsset(id: string, file: File, content: StoredContent, place: UploadPlace): Promise<void> {
  const { workspaceId, userId, folderId } = place
  const listed = backendClient
    .from('assets')
    .upsert(
      {
        id,
        workspace_id: workspaceId,
        user_id: userId,
        folder_id: folderId,
        name: file.name,
        url: `/storage/v1/object/assets/${content.metadata.storageKey}`,
        state: 'active',
        ...content,
      },
      { onConflict: 'id', ignoreDuplicates: true },
    )
    .select('id, updated_at')
    .throwOnError()
  // The page refreshes its lists now and then, not after each of a thousand files.
  await ownChange(listed.then(({ data }) => data))
  startPreviews(id, file, workspaceId, content)
}

/** Puts new content in the place of a file's present one, which stays among its versions. */
export async function replaceAsset(
  id: string,
  file: File,
  content: StoredContent,
  { workspaceId }: Pick<UploadPlace, 'workspaceId'>,
): Promise<void> {
  const url = `/storage/v1/object/assets/${content.metadata.storageKey}`
  const { data } = await backendClient
    .from('assets')
    .update({ ...content, url })
    .eq('id', id)
    .select('id')
    .throwOnError()
  if (data.length === 0) throw new Error('You may not change this file')
  startPreviews(id, file, workspaceId, content)
}
