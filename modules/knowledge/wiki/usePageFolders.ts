import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordEvent } from '~/packages/core/activity/recordEvent'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { type PageFolder, type SortOption, sortPages } from './pages'
import { pageFoldersQuery, pageLists, pagesQuery } from './pagesData'

/** The folders of the wiki, and what can be done with them. What can't be done is thrown. */
export function usePageFolders() {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const canManage = useModuleAccess().canAccess('knowledge', 'manage')
  const query = useQuery(pageFoldersQuery(workspaceId))
  const all = query.data ?? []
  const refresh = async () => {
    await Promise.all(pageLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  }
  const restoreFolder = async ({ id, name }: PageFolder) => {
    await backendClient.rpc('restore_knowledge_folder', { p_folder_id: id }).throwOnError()
    await refresh()
    showToast({ title: t('wiki.folderRestored', '“{{name}}” is back, with its pages', { name }) })
  }
  return {
    query,
    canManage,
    folders: all.filter(({ deleted_at }) => !deleted_at),
    /** Without those that went together with the folder they lie in. */
    deleted: all.filter(
      ({ deleted_at, parent_id }) => deleted_at && all.find(({ id }) => id === parent_id)?.deleted_at !== deleted_at,
    ),
    async createFolder(name: string, parentId: string | null = null) {
      if (!workspaceId || !userId) throw new Error('No workspace or user')
      const row = { workspace_id: workspaceId, name, parent_id: parentId, icon: '📁' }
      const { data } = await backendClient.from('knowledge_folders').insert(row).select().single().throwOnError()
      await refresh()
      return data
    },
    async updateFolder(id: string, updates: { name?: string; parent_id?: string | null; exclude_from_ai?: boolean }) {
      await changeRow('knowledge_folders', id, updates)
      await refresh()
    },
    /** Limits it to the people whom it names, or opens it to all who work with Knowledge. */
    async restrictFolder(id: string, isRestricted: boolean) {
      const change = { p_document_id: id, p_is_restricted: isRestricted }
      const { data } = await backendClient.rpc('restrict_kb_document', change).throwOnError()
      const { success, error } = jsonObject(data)
      if (success !== true) throw new Error(typeof error === 'string' ? error : undefined)
      await refresh()
    },
    /** Whether the person may say who opens it. */
    canShareFolder: ({ created_by }: PageFolder) => canManage || created_by === userId,
    /** Asks first. The folder stays thirty days. */
    async deleteFolder(folder: PageFolder): Promise<boolean> {
      if (!canManage) {
        throw new Error(
          t(
            'wiki.deleteFolderNeedsManage',
            "You don't have permission to delete folders. Deleting requires Manage access to the Knowledge Base.",
          ),
        )
      }
      const isConfirmed = await askToConfirm({
        title: t('deleteFolder', 'Delete “{{name}}”?', { name: folder.name }),
        text: t(
          'wiki.deleteFolderText',
          'All pages and folders in it are deleted, too. You can bring them back for 30 days.',
        ),
        action: t('common:delete', 'Delete'),
      })
      if (!isConfirmed) return false
      const { data } = await backendClient.rpc('delete_knowledge_folder', { p_folder_id: folder.id }).throwOnError()
      void recordEvent({
        workspaceId,
        eventType: 'KNOWLEDGE_FOLDER_DELETED',
        actorId: userId,
        payload: jsonObject(data),
      })
      await refresh()
      showToast({
        title: t('wiki.folderDeleted', '“{{name}}” deleted', { name: folder.name }),
        action: { label: t('common:undo', 'Undo'), onClick: () => void restoreFolder(folder) },
        duration: 8000,
      })
      return true
    },
    restoreFolder,
    /** All pages in a folder, also below each other; without one, those that lie in none. */
    async sortFolderPages(folderId: string | null, option: SortOption) {
      const pages = await queryClient.fetchQuery(pagesQuery(workspaceId))
      const inFolder = pages.filter((page) => page.folder_id === folderId)
      const ids = sortPages(inFolder, option).map(({ id }) => id)
      if (ids.length === 0) return
      await backendClient.rpc('sort_pages', { p_page_ids: ids }).throwOnError()
      await refresh()
    },
  }
}
