/*
 * Shows the import dialog for one drive and passes the files it yields to the uploads of the
 * knowledge base. The open folder and the workspace's choice about customers go with them, and the
 * folder's list is read anew afterwards. A failure anywhere on that way ends in showFailure.
 */
import { useQueryClient } from '@tanstack/react-query'
import { DriveImportDialog } from '~/modules/files/services/drives/DriveImportDialog'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { showFailure } from '~/shared/notices/showFailure'

type Props = { drive: DriveType; folderId: string | null; onClose: () => void }

/** Brings files from a drive into the open folder of documents. */
export function DriveSource({ drive, folderId, onClose }: Props) {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  // Anything but a stored true, such as a missing setting, counts as no.
  const isForCustomers = useWorkspaceSettings('kb_setup').settings.isForCustomers === true
  const add = async (files: File[]) => {
    // Loaded only once files have been picked.
    const { sourceUploads } = await import('~/modules/knowledge/documents/uploads')
    await sourceUploads.add(files, { workspaceId, userId, folderId, isForCustomers })
    // Reached only if add did not throw.
    await queryClient.invalidateQueries({ queryKey: ['kb-folder-docs'] })
  }
  return (
    <DriveImportDialog
      drive={drive}
      documents={{ documentFolderId: folderId }}
      onFiles={(files) =>
        void add(files).catch((error: unknown) =>
          showFailure(error, t('upload.failed', 'The files could not be added')),
        )
      }
      onClose={onClose}
    />
  )
}
