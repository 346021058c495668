import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { logDamAudit } from '~/modules/files/services/logDamAudit'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { eraseItem, restoreItem, trashQuery, type TrashItem } from './trashData'

/** What was deleted, and the ways out of the bin: back, or gone for good. */
export function useUnifiedTrash() {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery(trashQuery(workspaceId))
  const { data: folders = [] } = useQuery(foldersQuery(workspaceId))
  const refresh = () => {
    for (const list of ['unified-trash', 'folders', ...fileQueries])
      void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const restore = useMutation({
    mutationFn: (item: TrashItem) =>
      restoreItem(
        item,
        folders.map(({ id }) => id),
      ),
    onSuccess: () => showToast({ title: t('i18n.itemRestoredSuccessfully', 'Item restored successfully') }),
    onSettled: refresh,
    meta: { failureTitle: t('notRestored', 'It could not be restored') },
  })
  const erase = useMutation({
    mutationFn: eraseItem,
    onSuccess: (_, { id, name, entity_type }) => {
      showToast({ title: t('i18n.itemPermanentlyDeleted', 'Item permanently deleted') })
      if (entity_type !== 'asset') return
      const target = { targetType: 'asset', targetId: id, targetName: name }
      void logDamAudit({ workspaceId, action: 'asset.hard_deleted', severity: 'critical', ...target })
    },
    onSettled: refresh,
    meta: { failureTitle: t('notErased', 'It could not be deleted') },
  })
  return { query, restore, erase }
}
