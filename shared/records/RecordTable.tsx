import type { UseQueryResult } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import type { Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { DataTable, type DataTableProps, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Pagination } from '~/shared/ui/Pagination'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { keepPlace, placeOf, recordsOnPage, type ListPage } from './listPlace'
import { sortOrder } from './recordList'
import { useKnownPlace } from './useKnownPlace'
import type { ListControl } from './useRecordList'
import { useScrollMemory } from './useScrollMemory'

export type RecordColumn<Row> = Omit<TableColumn<Row>, 'label' | 'isSortable'> & {
  label: Text
  /** The column of the database by which a click on the head sorts. */
  sort?: string
}

type Props<Row> = Pick<DataTableProps<Row>, 'nameOf' | 'menuOf' | 'listRow' | 'openId'> & {
  control: ListControl
  query: Pick<UseQueryResult<ListPage<Row>>, 'data' | 'isPending' | 'isPaused' | 'error' | 'refetch'>
  columns: RecordColumn<Row>[]
  pageSize?: number
  /** "Contacts" */
  label: string
  /** How many records the whole list has, where its page cannot say. */
  total?: number
  /** Beside the count: "5 in folders". */
  more?: string
  /** Without them rows cannot be chosen. */
  actionsFor?: (rows: Row[], clear: () => void) => SelectionAction[]
  /** What stands in place of a list that has no records yet. */
  empty: ReactNode
  /** "No contacts match" */
  noMatch: string
  /** "Contacts could not be loaded" */
  failed: string
  /** Why, where the page knows more than that the connection was lost. */
  failedReason?: string
}

/** A list of records with everything around it: sorting, choosing, paging, and the way back to the same place. */
export function RecordTable<Row extends { id: string }>({
  control,
  query,
  columns,
  pageSize = recordsOnPage,
  label,
  total,
  more,
  actionsFor,
  empty,
  noMatch,
  failed,
  failedReason,
  ...table
}: Props<Row>) {
  const { t } = useTranslation()
  const { list, state, change, sortBy, isNarrowed, clear, hiddenColumns } = control
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const scroller = useRef<HTMLDivElement>(null)
  const { search } = useLocation()
  const { data: page } = query
  const first = state.page * pageSize
  const place = page && placeOf(page, search, first, total)
  useScrollMemory(scroller, page !== undefined)
  useEffect(() => {
    if (place) keepPlace(list, place)
  })

  const isElsewhere = useKnownPlace(control, query, pageSize)
  if (!page || !place || isElsewhere) {
    // Without a connection nothing is on its way.
    if ((query.isPending || isElsewhere) && !query.isPaused) return <Waiting />
    return (
      <ErrorState
        title={failed}
        text={failedReason ?? t('common:connectionLost', 'The connection to the server was lost.')}
        onRetry={() => void query.refetch()}
      />
    )
  }
  if (page.data.length === 0) {
    if (!isNarrowed) return empty
    return (
      <EmptyState
        icon={SearchX}
        title={noMatch}
        actions={<Button onClick={clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
      />
    )
  }

  const rows = page.data.filter((row) => chosen.has(row.id))
  const clearChosen = () => setChosen(new Set())
  const { column: sorted, ascending } = sortOrder(state.sort)
  const sortedId = columns.find((column) => column.sort === sorted)?.id
  return (
    <>
      <DataTable
        {...table}
        label={label}
        rows={page.data}
        columns={columns
          .filter((column) => !hiddenColumns.includes(column.id))
          .map((column) => ({
            ...column,
            label: t(column.label.key, column.label.english),
            isSortable: column.sort !== undefined,
          }))}
        sort={sortedId === undefined ? undefined : { id: sortedId, isDescending: !ascending }}
        onSort={(id) => sortBy(columns.find((column) => column.id === id)?.sort ?? list.sort)}
        selection={actionsFor && { ids: chosen, onChange: setChosen }}
        scroller={scroller}
      />
      {actionsFor && rows.length > 0 && (
        <SelectionBar count={rows.length} actions={actionsFor(rows, clearChosen)} onClear={clearChosen} />
      )}
      <Pagination
        first={first}
        count={page.data.length}
        total={place.total}
        note={page.isCut ? t('common:firstMatches', 'First {{count}} matches', { count: page.data.length }) : undefined}
        more={more}
        hasMore={place.hasMore}
        onPage={(step) => change({ page: state.page + step })}
      />
    </>
  )
}

function Waiting() {
  return (
    <div className="min-h-0 flex-1 overflow-hidden border-t px-4 md:px-6">
      <Skeleton rows={16} />
    </div>
  )
}
