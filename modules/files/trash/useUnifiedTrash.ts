import { useInfiniteQuery, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import { eraseItem, restoreItem, trashQuery } from './trashData'
import { trashKinds } from './trashKinds'

/** What was deleted, and the ways out of the trash: back, or gone for good. */
export function useUnifiedTrash(kind?: string) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refreshTable = useTableRefresh()
  const query = useInfiniteQuery(trashQuery(workspaceId, kind))
  const refresh = (lists: string[]) => {
    for (const list of ['unified-trash', 'sidebar-counts', ...lists])
      void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const restore = useMutation({
    mutationFn: restoreItem,
    onSuccess: async (_, { entity_type }) => {
      showToast({ title: t('i18n.itemRestoredSuccessfully', 'Item restored successfully') })
      refresh(['projects-paginated', 'project-counts'])
      const table = trashKinds[entity_type]?.table
      // A file brings its folder along, a task its project.
      if (table) await refreshTable(table, 'folders', 'projects')
    },
    meta: { failureTitle: t('notRestored', 'It could not be restored') },
  })
  const erase = useMutation({
    mutationFn: eraseItem,
    onSuccess: (_, { entity_type }) => {
      showToast({ title: t('i18n.itemPermanentlyDeleted', 'Item permanently deleted') })
      refresh(entity_type === 'asset' ? ['rag-asset-statuses', 'rag-indexed-documents'] : [])
    },
    meta: { failureTitle: t('notErased', 'It could not be deleted') },
  })
  return { query, restore, erase }
}
