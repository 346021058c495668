/*
 * Uploads all chosen files side by side and hands their references to `onStored` together. If one
 * upload fails, none is handed on, even though others may have been stored.
 */
import { useMutation } from '@tanstack/react-query'
import { uploadFileStep } from '~/modules/files/services/upload/uploads'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalReference } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Brings files of this device into a folder of the library, and hands them on. What is there already is taken from there. */
export function usePickerUpload(
  folderId: string | null,
  onStored: (references: PortalReference[]) => Promise<unknown>,
) {
  const { t } = useTranslation('portals')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  return useMutation({
    mutationFn: async (files: File[]) => {
      const place = { workspaceId, userId, folderId }
      const stored = await Promise.all(
        files.map(async (file): Promise<PortalReference> => {
          const id = crypto.randomUUID()
          const answer = await uploadFileStep({ id, file, place, status: 'running' }, folderId)
          // Anything but 'done' may name a file that the library already has; its id is then used
          // instead of the new one.
          return { kind: 'file', id: (answer !== 'done' && answer.assetId) || id }
        }),
      )
      // Awaited, so the upload counts as running until the caller has finished, and a failure
      // there is reported the same way.
      await onStored(stored)
    },
    meta: { failureTitle: t('picker.notUploaded', 'The files could not be uploaded') },
  })
}
