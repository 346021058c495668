import { ArrowUpDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ListControl } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/** In which order tasks stand in their columns and lists. */
export function TaskSort({ control }: { control: ListControl }) {
  const { t } = useTranslation('work')
  const orders = [
    { sort: 'sort_order', label: t('sort.own', 'Own order') },
    { sort: 'priority', label: t('sort.priority', 'Priority') },
    { sort: 'due_date', label: t('sort.due', 'Due date') },
    { sort: '-created_at', label: t('sort.newest', 'Newest first') },
  ]
  const chosen = orders.find(({ sort }) => sort === control.state.sort)
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button
          variant="ghost"
          size="sm"
          icon={ArrowUpDown}
          aria-label={t('sort.by', 'Sorted by: {{order}}', { order: chosen?.label ?? '' })}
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
