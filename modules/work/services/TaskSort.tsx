import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SortMenu } from '~/shared/records/SortMenu'
import type { ListControl } from '~/shared/records/useRecordList'

/** In which order tasks stand in their columns and lists. */
export function TaskSort({ control }: { control: ListControl }) {
  const { t } = useTranslation('work')
  const orders = [
    { sort: 'sort_order', label: t('sort.own', 'Manual order') },
    { sort: 'priority', label: t('sort.priority', 'Priority') },
    { sort: 'due_date', label: t('sort.due', 'Due date') },
    { sort: '-created_at', label: t('sort.newest', 'Newest first') },
  ]
  return <SortMenu {...{ control, orders }} />
}
