import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { useLogVaultEvent } from '~/modules/legal/vault/activity/useVaultAuditLog'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import type { VaultItemRow } from '~/modules/legal/vault/vaultData'

/** What can be done with an item without its contents. */
export function useItemActs() {
  const { t } = useTranslation('passwords')
  const log = useLogVaultEvent()
  const marking = useVaultAct(t('item.failed', 'This could not be saved'))
  const deleting = useVaultAct(t('item.deleteFailed', 'This could not be deleted'))
  const note = (action: 'deleted' | 'restored', { id, collection_id }: VaultItemRow) =>
    log.mutate({ action, collectionId: collection_id, itemId: id })

  const restore = async (row: VaultItemRow) => {
    if (await marking.act(() => changeRow('vault_items', row.id, { deleted_at: null }))) note('restored', row)
  }
  return {
    mark: (row: VaultItemRow) => marking.act(() => changeRow('vault_items', row.id, { is_favorite: !row.is_favorite })),
    remove: async (row: VaultItemRow) => {
      // The rule for reading still shows it, so that it can come back.
      const deleted_at = new Date().toISOString()
      if (!(await deleting.act(() => changeRow('vault_items', row.id, { deleted_at })))) return
      note('deleted', row)
      showToast({
        title: t('item.deleted', '{{name}} deleted', { name: row.name }),
        action: { label: t('common:undo', 'Undo'), onClick: () => void restore(row) },
      })
    },
  }
}
