import { uploadHubAsset } from '~/shared/flow/tasks/uploadHubAsset'
import type { AttachedFile } from '~/modules/support/services/filesOf'

/** Stores the files of a new ticket. */
export const storeAttachments = (files: File[], workspaceId: string, ticketId: string): Promise<AttachedFile[]> =>
  Promise.all(
    files.map(async (file) => {
      const stored = await uploadHubAsset(file, `${workspaceId}/tickets/${ticketId}`)
      if (!stored) throw new Error(`“${file.name}” is too large`)
      const { name: filename, size, type: content_type } = file
      return { filename, size, content_type, storage_key: stored.storageKey, bucket: 'hub_assets' }
    }),
  )
