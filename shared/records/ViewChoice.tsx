import { Coins, GanttChart, List, Network, SquareKanban, Table2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import type { ListControl } from './useRecordList'

/** In which way a list is seen, where it has several; on phones one button holds them. */
export function ViewChoice({ control: { list, state, change } }: { control: ListControl }) {
  const { t } = useTranslation('common')
  const views = [
    { value: 'table', label: t('table', 'Table'), icon: Table2 },
    { value: 'board', label: t('board', 'Board'), icon: SquareKanban },
    { value: 'list', label: t('list', 'List'), icon: List },
    { value: 'timeline', label: t('timeline', 'Timeline'), icon: GanttChart },
    { value: 'chart', label: t('orgChart', 'Org chart'), icon: Network },
    { value: 'payroll', label: t('payroll', 'Payroll'), icon: Coins },
  ].filter(({ value }) => list.views?.includes(value))
  const label = t('view', 'View')
  if (views.length === 0) return null
  return (
    <>
      <span className="hidden shrink-0 md:block">
        <SegmentedRadioGroup
          hideLabel
          label={label}
          options={views}
          value={state.view}
          onChange={(view) => change({ view })}
        />
      </span>
      <span className="contents md:hidden">
        <DropdownMenu
          align="end"
          trigger={
            <IconButton icon={views.find(({ value }) => value === state.view)?.icon ?? SquareKanban} label={label} />
          }
          entries={views.map(({ value, ...view }) => ({
            ...view,
            checked: value === state.view,
            onSelect: () => change({ view: value }),
          }))}
        />
      </span>
    </>
  )
}
