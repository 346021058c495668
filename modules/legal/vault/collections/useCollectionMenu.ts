import { Pencil, Trash2, Users } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'

type Ways = { onRename: () => void; onPeople: () => void; onDeleted: () => void }

export function useCollectionMenu({ id, name, may_manage, item_count }: VaultCollection, ways: Ways): MenuEntry[] {
  const { t } = useTranslation('passwords')
  const { act } = useVaultAct(t('item.deleteFailed', 'This could not be deleted'))
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('collection.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('collection.deleteText', {
        count: item_count,
        defaultValue_one: '{{count}} item is deleted for everybody, and can’t be brought back.',
        defaultValue_other: '{{count}} items are deleted for everybody, and can’t be brought back.',
      }),
      action: t('item.delete', 'Delete'),
    })
    if (isSure && (await act(() => deleteRow('vault_collections', id)))) ways.onDeleted()
  }
  return [
    { label: t('people.menu', 'People'), icon: Users, onSelect: ways.onPeople },
    may_manage && { label: t('collection.renameAction', 'Rename'), icon: Pencil, onSelect: ways.onRename },
    'line',
    may_manage && { label: t('item.delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove() },
  ]
}
