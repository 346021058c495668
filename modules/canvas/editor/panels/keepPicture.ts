import type { StoredPicture } from '~/modules/canvas/tools/insertFile'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { writeRow } from '~/packages/core/offline/writeQueue'
import { brandAssetsClient, type Place, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'

/** Keeps a stored picture or film among the person's own files, later where there is no connection now. */
export async function keepPicture(picture: StoredPicture, { userId, workspaceId }: Place): Promise<void> {
  const { name, url, storageKey, mimeType, size } = picture
  const file_url = url.startsWith('blob:') ? `/storage/v1/object/assets/${storageKey}` : url
  const asset_class = mimeType.startsWith('video/') ? 'video' : 'image'
  const row = { name, asset_class, file_url, mime_type: mimeType, file_size: size, data: { storageKey } }
  const id = crypto.randomUUID()
  if (!onlineMonitor.online) {
    const values = { id, user_id: userId, workspace_id: workspaceId, ...row }
    await writeRow({ kind: 'insert', resource: 'personal_assets', label: name, row: values })
    return
  }
  setBrandAssetsWorkspace(workspaceId)
  await brandAssetsClient.createPersonalAsset({ id, ...row })
}
