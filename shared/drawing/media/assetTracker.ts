import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { writeRow } from '~/packages/core/offline/writeQueue'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { showToast } from '~/shared/ui/showToast'
import { resolveAssetWorkspace } from './lookupDesignWorkspace'

type Upload = {
  name: string
  url: string
  storageKey: string
  mimeType: string
  size: number
  userId: string
  workspaceId?: string | null
  designId?: string | null
}

const kindOf = (mimeType: string) => /^(video|image)\//.exec(mimeType)?.[1] ?? 'other'

/**
 * Lists a file that was put into a design among the files of its workspace, which is also what lets colleagues see it
 * there. Answers the id of its row.
 */
export async function assetTracker(upload: Upload): Promise<string | null> {
  const { name, url, storageKey, mimeType, size, userId, workspaceId, designId } = upload
  if (!designId) {
    console.warn('[assetTracker] No design_id — skipping asset row to avoid DAM leak', userId, name)
    return null
  }
  const workspace_id = await resolveAssetWorkspace({ explicit: workspaceId, designId })
  if (!workspace_id) {
    console.warn('[assetTracker] No workspace_id — skipping asset row', userId, name)
    const title = translations.t('common:assetTracker.noWorkspace', "Couldn't find a workspace to save this image to")
    showToast({ kind: 'error', title })
    return null
  }
  const row = {
    workspace_id,
    user_id: userId,
    design_id: designId,
    name,
    url,
    type: kindOf(mimeType),
    size,
    metadata: { storageKey, mimeType },
  }
  if (!onlineMonitor.online) {
    const id = crypto.randomUUID()
    // Its file waits in this browser, too, and has no address yet.
    await writeRow({ kind: 'insert', resource: 'assets', label: name, row: { ...row, id, url: '' } })
    return id
  }
  const rows = backendClient.from('assets')
  // Its address is a new one each time that it is signed.
  const { data: known } = await rows
    .select('id')
    .match({ user_id: userId, 'metadata->>storageKey': storageKey })
    .limit(1)
  if (known?.[0]) return known[0].id
  const { data, error } = await rows.insert(row).select('id').single()
  if (error) console.warn('[assetTracker] Failed to record asset:', error)
  return data?.id ?? null
}
