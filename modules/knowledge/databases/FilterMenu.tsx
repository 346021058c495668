import { type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { iconOf } from './columns'
import type { Property } from './databases'

type Props = { icon: LucideIcon; properties: Property[]; onFilter: (property: Property) => void }

/** Chooses the column by which the rows are narrowed next. */
export function FilterMenu({ icon, properties, onFilter }: Props) {
  const { t } = useTranslation('kb')
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size="sm" variant="ghost" icon={icon}>
          {t('database.filter', 'Filter')}
        </Button>
      }
      entries={properties.map((property) => ({
        label: property.name,
        icon: iconOf(property),
        onSelect: () => onFilter(property),
      }))}
    />
  )
}
