import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DataTableProps, TableSort } from './DataTable'
import { sortRows } from './sortRows'

/** The rows in the order that somebody chose in the heads, unless the page sorts them itself. */
export function useSortedRows<Row>(
  props: Pick<DataTableProps<Row>, 'rows' | 'columns' | 'sort' | 'onSort'>,
): Pick<DataTableProps<Row>, 'rows' | 'sort' | 'onSort'> {
  const { i18n } = useTranslation()
  const { rows, columns, sort, onSort } = props
  const [own, setOwn] = useState<TableSort>()
  const valueOf = columns.find(({ id }) => id === own?.id)?.sortBy
  const sorted = useMemo(
    () => (own && valueOf ? sortRows(rows, valueOf, own.isDescending, i18n.language) : rows),
    [rows, own, valueOf, i18n.language],
  )
  if (onSort) return { rows, sort, onSort }
  return {
    rows: sorted,
    sort: own ?? sort,
    onSort: (id) => setOwn({ id, isDescending: own?.id === id && !own.isDescending }),
  }
}
