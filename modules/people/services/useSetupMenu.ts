import { Pencil, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'

type Actions = { onEdit: () => void; onDelete: () => void }

/** What can be done with a rule or document in a list. Deleting asks first. */
export function useSetupMenu() {
  const { t } = useTranslation('hrSetup')
  return (name: string, { onEdit, onDelete }: Actions): MenuEntry[] => {
    const ask = async () => {
      const question = {
        title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
        text: t('deleteText', 'This cannot be undone.'),
        action: t('common:delete', 'Delete'),
      }
      if (await askToConfirm(question)) onDelete()
    }
    return [
      { label: t('edit', 'Edit'), icon: Pencil, onSelect: onEdit },
      'line',
      { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
    ]
  }
}
