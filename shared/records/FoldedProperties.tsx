import { Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { StartsOpen } from '~/shared/ui/startsOpen'

export type FoldedProperty = {
  label: string
  /** Waits in the menu until somebody wants it. */
  isEmpty?: boolean
  /** In place of opening its field, where there is only one value to choose. */
  onAdd?: () => void
  property: ReactNode
}

/** The properties that say something, and a menu of all others. */
export function FoldedProperties({ properties, canEdit }: { properties: FoldedProperty[]; canEdit: boolean }) {
  const { t } = useTranslation('common')
  const [opened, setOpened] = useState<string[]>([])
  const isFolded = ({ label, isEmpty }: FoldedProperty) => isEmpty && !opened.includes(label)
  const folded = properties.filter(isFolded)
  return (
    <>
      {properties
        .filter((one) => !isFolded(one))
        .map(({ label, property }) => (
          <StartsOpen key={label} value={opened.includes(label)}>
            {property}
          </StartsOpen>
        ))}
      {canEdit && folded.length > 0 && (
        <div className="-ms-2 py-0.5">
          <DropdownMenu
            trigger={
              <Button variant="ghost" size="sm" icon={Plus}>
                {t('records.addProperty', 'Add property')}
              </Button>
            }
            entries={folded.map(({ label, onAdd }) => ({
              label,
              onSelect: onAdd ?? (() => setOpened((before) => [...before, label])),
            }))}
          />
        </div>
      )}
    </>
  )
}
