import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { newColumns } from './columns'
import type { ColumnChange } from './databaseChanges'

/** Behind the last column: a further one, of any kind. */
export function NewColumnMenu({ onNewColumn }: { onNewColumn: (name: string, column: ColumnChange) => void }) {
  const { t } = useTranslation('kb')
  return (
    <DropdownMenu
      align="end"
      trigger={<IconButton icon={Plus} label={t('database.newColumn', 'New column')} />}
      entries={newColumns(t).map(({ label, icon, column }) => ({
        label,
        icon,
        onSelect: () => onNewColumn(label, column),
      }))}
    />
  )
}
