import { ArrowDown, ArrowUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from './Checkbox'
import { classes } from './classes'
import { ColumnEdge } from './ColumnEdge'
import type { DataTableProps } from './DataTable'

type Props<Row> = Pick<DataTableProps<Row>, 'rows' | 'columns' | 'sort' | 'onSort' | 'selection'> & {
  tracks: string
  onWidth: (columnId: string, width?: number) => void
}

/** Names the columns and stays in view. A click sorts. */
export function TableHead<Row extends { id: string }>({
  rows,
  columns,
  sort,
  onSort,
  selection,
  tracks,
  onWidth,
}: Props<Row>) {
  const { t } = useTranslation('common')
  const chosen = rows.filter((row) => selection?.ids.has(row.id)).length
  return (
    <div role="rowgroup" className="sticky top-0 z-sticky border-y bg-card">
      <div
        role="row"
        style={{ gridTemplateColumns: tracks }}
        className="grid h-9 items-center text-xs font-medium whitespace-nowrap text-muted-foreground"
      >
        <div role="columnheader" className="flex ps-[max(12px,var(--part-margin,1.5rem))]">
          {!selection && <span className="sr-only">{t('row', 'Row')}</span>}
          {selection && (
            <Checkbox
              label={t('selectAll', 'Select all')}
              hideLabel
              value={chosen === 0 ? false : chosen === rows.length || 'mixed'}
              onChange={(isOn) => selection.onChange(new Set(isOn ? rows.map((row) => row.id) : []))}
            />
          )}
        </div>
        {columns.map(({ id, label, isEnd, ...column }) => {
          const isSortable = column.isSortable ?? column.sortBy !== undefined
          const direction = sort?.id === id ? (sort.isDescending ? 'descending' : 'ascending') : undefined
          const Arrow = direction === 'ascending' ? ArrowUp : ArrowDown
          return (
            <div
              key={id}
              role="columnheader"
              aria-sort={direction ?? (isSortable ? 'none' : undefined)}
              className={classes('relative flex h-full min-w-0 items-center px-3', isEnd && 'justify-end')}
            >
              {isSortable && onSort ? (
                <button
                  type="button"
                  onClick={() => onSort(id)}
                  className={classes(
                    'group/sort -mx-1 inline-flex min-w-0 items-center gap-1 rounded-xs px-1 hover:text-foreground',
                    direction && 'text-foreground',
                    isEnd && 'flex-row-reverse',
                  )}
                >
                  <span className={classes('line-clamp-2 min-w-0 leading-4 whitespace-normal', isEnd && 'text-end')}>
                    {label}
                  </span>
                  <Arrow
                    size={12}
                    strokeWidth={2}
                    aria-hidden
                    className={classes('shrink-0', !direction && 'opacity-0 group-hover/sort:opacity-50')}
                  />
                </button>
              ) : (
                <span className={classes('line-clamp-2 min-w-0 leading-4 whitespace-normal', isEnd && 'text-end')}>
                  {label}
                </span>
              )}
              <ColumnEdge onWidth={(width) => onWidth(id, width)} />
            </div>
          )
        })}
        <div role="columnheader">
          <span className="sr-only">{t('actions', 'Actions')}</span>
        </div>
      </div>
    </div>
  )
}
