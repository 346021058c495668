import { ArrowDown, ArrowUp, ArrowUpDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { FilterBar } from '~/shared/ui/FilterBar'
import { IconButton } from '~/shared/ui/IconButton'
import type { Option } from '~/shared/ui/options'
import { SearchField } from '~/shared/ui/SearchField'
import { DisplayMenu } from './DisplayMenu'
import { AddFilter, Filters } from './Filters'
import { sortOrder } from './recordList'
import type { RecordColumn } from './RecordTable'
import type { ListControl } from './useRecordList'
import { useSettledText } from './useSettledText'

type Props = {
  control: ListControl
  /** "Search contacts" */
  searchLabel: string
  /** With these the person chooses which ones to see. */
  columns?: Pick<RecordColumn<never>, 'id' | 'label' | 'sort'>[]
  /** What can be chosen for filters whose choices are read from the backend. */
  options?: Record<string, Option[]>
  /** Filters that stand elsewhere on the page, as tabs do. */
  without?: string[]
  /** A search looks through everything, so the filters have no effect meanwhile. */
  searchesAll?: boolean
  /** In place of the choice of columns. */
  end?: ReactNode
}

/** Search, filters and "Display": the row above every list. */
export function ListBar({
  control,
  searchLabel,
  columns,
  options = {},
  without = [],
  searchesAll = false,
  end,
}: Props) {
  const filters = control.list.filters.filter(({ id }) => !without.includes(id))
  const isResting = searchesAll && control.state.search !== ''
  return (
    <FilterBar
      end={
        end ??
        (columns && (
          <>
            <Order control={control} columns={columns} />
            <Display control={control} columns={columns} />
          </>
        ))
      }
    >
      <Search control={control} label={searchLabel} />
      <Filters control={control} filters={filters} options={options} isResting={isResting} />
      {!isResting && <AddFilter control={control} filters={filters} options={options} />}
    </FilterBar>
  )
}

function Search({ control, label }: { control: ListControl; label: string }) {
  const field = useSettledText(control.state.search, (text) => control.change({ search: text.trim() }))
  return (
    <div className="w-52 shrink-0">
      <SearchField {...field} label={label} size="sm" />
    </div>
  )
}

type ColumnsProps = { control: ListControl; columns: NonNullable<Props['columns']> }

/** Phones have no heads of columns. As there, what is chosen again turns the order. */
function Order({ control, columns }: ColumnsProps) {
  const { t } = useTranslation('common')
  const { column, ascending } = sortOrder(control.state.sort)
  const orders = columns.flatMap(({ label, sort }) => (sort ? [{ label: t(label.key, label.english), sort }] : []))
  const order = orders.find(({ sort }) => sort === column)?.label ?? ''
  if (orders.length === 0) return null
  return (
    <span className="md:hidden">
      <DropdownMenu
        align="end"
        trigger={<IconButton icon={ArrowUpDown} size="sm" label={t('sortedBy', 'Sorted by: {{order}}', { order })} />}
        entries={orders.map(({ label, sort }) => ({
          label,
          icon: sort !== column ? ArrowUpDown : ascending ? ArrowUp : ArrowDown,
          checked: sort === column,
          onSelect: () => control.sortBy(sort),
        }))}
      />
    </span>
  )
}

function Display({ control, columns }: ColumnsProps) {
  const { t } = useTranslation()
  const { hiddenColumns: hidden, hideColumns } = control
  return (
    <span className="hidden md:block">
      <DisplayMenu>
        <h2 className="mb-3 text-xs font-medium text-subtle-foreground">{t('common:columns', 'Columns')}</h2>
        <div className="grid gap-2.5">
          {columns.slice(1).map(({ id, label }) => (
            <Checkbox
              key={id}
              label={t(label.key, label.english)}
              value={!hidden.includes(id)}
              onChange={(isShown) => hideColumns(isShown ? hidden.filter((other) => other !== id) : [...hidden, id])}
            />
          ))}
        </div>
      </DisplayMenu>
    </span>
  )
}
