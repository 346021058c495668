import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FilterBar } from '~/shared/ui/FilterBar'
import type { Option } from '~/shared/ui/options'
import { SearchField } from '~/shared/ui/SearchField'
import { DisplayMenu } from './DisplayMenu'
import { AddFilter, Filters } from './Filters'
import type { RecordColumn } from './RecordTable'
import type { ListControl } from './useRecordList'
import { useSettledText } from './useSettledText'

type Props = {
  control: ListControl
  /** "Search contacts" */
  searchLabel: string
  /** With these the person chooses which ones to see. */
  columns?: Pick<RecordColumn<never>, 'id' | 'label'>[]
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
    <FilterBar end={end ?? (columns && <Display control={control} columns={columns} />)}>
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

function Display({ control, columns }: { control: ListControl; columns: NonNullable<Props['columns']> }) {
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
