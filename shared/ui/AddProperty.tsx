import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { DropdownMenu } from './DropdownMenu'

/** The menu of all properties that have no value yet. */
export function AddProperty({ entries }: { entries: { label: string; onSelect: () => void }[] }) {
  const { t } = useTranslation('common')
  if (entries.length === 0) return null
  return (
    <div className="-ms-2 py-0.5">
      <DropdownMenu
        trigger={
          <Button variant="ghost" size="sm" icon={Plus}>
            {t('records.addProperty', 'Add property')}
          </Button>
        }
        entries={entries}
      />
    </div>
  )
}
