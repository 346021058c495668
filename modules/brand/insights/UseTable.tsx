import type { UseQueryResult } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSettledText } from '~/shared/records/useSettledText'
import { DataTable, type DataTableProps } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import type { useInsightsAddress } from './useInsightsAddress'

type Counted = { id: string; total_count: number }

type Props<Row extends Counted> = Pick<DataTableProps<Row>, 'label' | 'columns' | 'nameOf' | 'listRow' | 'menuOf'> & {
  query: UseQueryResult<Row[]>
  address: ReturnType<typeof useInsightsAddress>
  /** The column by which rows stand at first. */
  usual: string
  searchLabel: string
  emptyText: string
}

/** One page of a table whose order and search the server sees to. */
export function UseTable<Row extends Counted>({ query, address, usual, searchLabel, emptyText, ...table }: Props<Row>) {
  const { t } = useTranslation('insights')
  const { wish, setSearch, setPage, setSort } = address
  const typed = useSettledText(wish.search, setSearch)
  const first = wish.page * wish.pageSize
  return (
    <>
      <div className="w-full px-4 py-3 sm:w-72 md:px-6">
        <SearchField label={searchLabel} {...typed} />
      </div>
      <QueryView
        query={query}
        errorTitle={t('tableFailed', 'The table could not be loaded')}
        empty={
          <EmptyState
            icon={SearchX}
            title={wish.search ? t('noneFound', 'Nothing found') : t('noneInTime', 'None in this period')}
            text={wish.search ? undefined : emptyText}
          />
        }
      >
        {(rows) => (
          <>
            <DataTable
              {...table}
              rows={rows}
              sort={{ id: wish.sortBy || usual, isDescending: wish.sortDir === 'desc' }}
              onSort={(column) => setSort(column, usual)}
            />
            <Pagination
              first={first}
              count={rows.length}
              total={rows[0]?.total_count}
              hasMore={first + rows.length < (rows[0]?.total_count ?? 0)}
              onPage={(step) => setPage(wish.page + step)}
            />
          </>
        )}
      </QueryView>
    </>
  )
}
