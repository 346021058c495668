import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { refreshLists } from './mailCache'
import { addFolder, changeFolder, deleteFolder } from './mailData'

/** Makes, renames, moves and deletes the folders and labels of a mailbox. */
export function useFolderActions(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const onSettled = async () => {
    await queryClient.invalidateQueries({ queryKey: ['mail-folders', mailboxId] })
    await refreshLists(queryClient, mailboxId)
  }
  const meta = { failureTitle: t('folderNotSaved', 'The folder could not be saved. Is there one with this name?') }
  return {
    add: useMutation({
      mutationFn: (folder: { kind: string; name: string; parent_id?: string | null; color?: string }) =>
        addFolder({ ...folder, id: crypto.randomUUID(), workspace_id: workspaceId, mailbox_id: mailboxId }),
      meta,
      onSettled,
    }).mutate,
    change: useMutation({
      mutationFn: ({ id, ...changes }: { id: string; name?: string; color?: string; parent_id?: string | null }) =>
        changeFolder(id, changes),
      meta,
      onSettled,
    }).mutate,
    remove: useMutation({
      mutationFn: deleteFolder,
      meta: { failureTitle: t('folderNotDeleted', 'The folder could not be deleted') },
      onSettled,
    }).mutate,
  }
}

export type FolderActions = ReturnType<typeof useFolderActions>
