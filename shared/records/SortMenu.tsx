import { ArrowUpDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { ListControl } from './useRecordList'

type Props = { control: ListControl; orders: { sort: string; label: string }[] }

/** In which order records stand where no heads of columns say so. */
export function SortMenu({ control, orders }: Props) {
  const { t } = useTranslation()
  const chosen = orders.find(({ sort }) => sort === control.state.sort)
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button
          variant="ghost"
          size="sm"
          icon={ArrowUpDown}
          aria-label={t('common:sortedBy', 'Sorted by: {{order}}', { order: chosen?.label ?? '' })}
        >
          <span className="max-md:sr-only">{chosen?.label}</span>
        </Button>
      }
      entries={orders.map(({ sort, label }) => ({
        label,
        checked: sort === control.state.sort,
        onSelect: () => control.change({ sort }),
      }))}
    />
  )
}
