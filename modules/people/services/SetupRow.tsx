import { Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'

type Props = { name: string; text?: ReactNode; onEdit: () => void; onDelete: () => void }

/** One rule or document in a list: a click opens it. */
export function SetupRow({ name, text, onEdit, onDelete }: Props) {
  const { t } = useTranslation('hrSetup')
  const ask = async () => {
    const question = {
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('deleteText', 'This cannot be undone.'),
      action: t('common:delete', 'Delete'),
    }
    if (await askToConfirm(question)) onDelete()
  }
  return (
    <li className="flex items-center gap-2 pe-2 hover:bg-hover">
      <button
        type="button"
        onClick={onEdit}
        className="ring-inset-focus min-w-0 flex-1 rounded-md py-3 ps-4 text-start text-sm"
      >
        <span className="block truncate font-medium">{name}</span>
        {text && <span className="mt-0.5 block text-xs text-muted-foreground">{text}</span>}
      </button>
      <MoreMenu
        label={t('more', 'More about {{name}}', { name })}
        entries={[
          { label: t('edit', 'Edit'), icon: Pencil, onSelect: onEdit },
          'line',
          { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
        ]}
      />
    </li>
  )
}
