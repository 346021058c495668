import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Files, FolderPlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { createFolder, folderQueries, foldersQuery } from '~/modules/files/services/foldersData'
import { fileAddress } from '~/modules/files/services/libraryFile'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { Attachment } from '~/modules/mail/services/conversation'
import { saveToFiles } from './attachments'

/** Asks for the folder in which an attachment is kept, also for a new one. */
export function SaveToFilesDialog({ attachment, onClose }: { attachment: Attachment; onClose: () => void }) {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { data: folders = [] } = useQuery(foldersQuery(workspaceId))
  const [folderId, setFolder] = useState<string | null>(null)
  const [newName, setNewName] = useState<string>()
  const name = newName?.trim()
  const { mutate, isPending } = useMutation({
    mutationFn: async () => {
      let inside = folderId
      if (name) {
        inside = (await createFolder({ workspaceId, name, parentId: folderId })).id
        // Tried again, the file goes into the same one.
        setFolder(inside)
        setNewName(undefined)
      }
      return saveToFiles(attachment, { workspaceId, userId, folderId: inside })
    },
    meta: { failureTitle: t('notSavedToFiles', 'The attachment could not be saved to Files') },
    onSuccess: async (id) => {
      onClose()
      showToast({
        title: t('savedToFiles', 'Saved to Files'),
        text: attachment.name,
        action: { label: t('common:open', 'Open'), onClick: () => void navigate(fileAddress(id)) },
      })
      await Promise.all(
        [...fileQueries, ...folderQueries].map((key) => queryClient.invalidateQueries({ queryKey: [key] })),
      )
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('saveToFiles', 'Save to Files')}
      text={attachment.name}
      onClose={onClose}
      action={{ label: t('common:saveAlone', 'Save'), loading: isPending, onClick: () => mutate() }}
    >
      <FolderChoice
        folders={folders}
        top={{ name: t('nav:files', 'Files'), icon: Files }}
        chosen={folderId}
        onChoose={setFolder}
      />
      <div className="mt-3 border-t pt-3">
        {newName === undefined ? (
          <Button size="sm" variant="ghost" icon={FolderPlus} onClick={() => setNewName('')}>
            {t('newFolder', 'New Folder')}
          </Button>
        ) : (
          <TextField
            label={t('newFolderName', 'Name of the new folder')}
            value={newName}
            onChange={setNewName}
            autoFocus
          />
        )}
      </div>
    </Dialog>
  )
}
