/*
 * Creates, renames and deletes document folders for the current workspace and person. Creating and
 * renaming throw translated messages, so that the caller can show them; deleting shows its own
 * toasts and answers whether the folder is gone. After a change that went through, both the folder
 * lists and the document lists are invalidated.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { documentLists } from './documentsData'
import { type DocumentFolder, folderLists } from './folders'

/**
 * Each new folder starts with this colour.
 */
const usualColor = '#6366f1'

/** Makes, names and removes folders. What stands in the way is thrown in words for the person. */
export function useFolderChanges() {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  // The document lists are included because they are kept under keys of their own, which
  // invalidating the folder lists would not reach.
  const refresh = async () => {
    await Promise.all(
      [...folderLists, ...documentLists].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
    )
  }
  // Does nothing without an error. Code 23505 is PostgreSQL's for a broken unique rule, here a
  // name that is taken; anything else gets the words in otherwise.
  const check = (error: { code?: string } | null, otherwise: string) => {
    if (error?.code === '23505') throw new Error(t('folderAlreadyExists', 'A folder with that name already exists'))
    if (error) throw new Error(otherwise)
  }
  return {
    async create(name: string, parentId: string | null) {
      // Both ids go into the new row, so creating stops here with a clear reason while either is
      // still missing.
      if (!workspaceId) throw new Error(t('workspaceNotLoaded', 'Workspace not loaded yet'))
      if (!userId) {
        throw new Error(t('knowledgeBase.signInToCreateFolder', 'You need to be signed in to create a folder'))
      }
      const row = { workspace_id: workspaceId, name, parent_folder_id: parentId, owner_id: userId, color: usualColor }
      const { error } = await backendClient.from('document_folders').insert(row)
      // Has to come before the toast: it throws on an error, and a folder that was not made must
      // not be announced.
      check(error, t('failedToCreateFolder', 'Failed to create folder'))
      showToast({ title: t('folderCreated', 'Folder “{{name}}” created', { name }) })
      await refresh()
    },
    async rename({ id }: DocumentFolder, name: string) {
      // Asks for the changed ids back. With no row changed, the empty object below stands for an
      // error without a code, so check throws the general message. With a real error data is null,
      // and the error itself is checked.
      const { data, error } = await backendClient.from('document_folders').update({ name }).eq('id', id).select('id')
      // Where the person may not change it, nothing is changed and nothing fails.
      check(data?.length === 0 ? {} : error, t('folderNotRenamed', 'The folder could not be renamed'))
      await refresh()
    },
    /** Only where nothing lies in it: its documents would lie open to everybody. */
    async remove({ id, name }: DocumentFolder, count: number) {
      // Tested before the question, so the person is not asked to confirm something that would
      // then be turned down.
      if (count > 0) {
        showToast({
          kind: 'info',
          title: t('folderNotEmpty', 'The folder is not empty'),
          text: t('folderNotEmptyText', 'Move or remove its documents first.'),
        })
        return false
      }
      const title = t('deleteFolder', 'Delete “{{name}}”?', { name })
      const text = t('deleteFolderText', 'The folder is empty, so no document is lost.')
      if (!(await askToConfirm({ title, text, action: t('common:delete', 'Delete') }))) return false
      const { data, error } = await backendClient.from('document_folders').delete().eq('id', id).select('id')
      // Gone only if the deleted row came back. A real error and a deletion that matched no row
      // both count as failure, but each gets its own text.
      const isGone = Boolean(data?.length)
      if (!isGone)
        showToast({
          kind: 'error',
          title: t('folderNotDeleted', 'The folder could not be deleted'),
          text: error ? reasonOf(error) : t('folderNotYours', 'Only people who manage the folder can do that'),
        })
      await refresh()
      return isGone
    },
  }
}
