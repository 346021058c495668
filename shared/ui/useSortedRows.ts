import { useState } from 'react'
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
  if (onSort) return { rows, sort, onSort }
  const valueOf = columns.find(({ id }) => id === own?.id)?.sortBy
  return {
    rows: own && valueOf ? sortRows(rows, valueOf, own.isDescending, i18n.language) : rows,
    sort: own ?? sort,
    onSort: (id) => setOwn({ id, isDescending: own?.id === id && !own.isDescending }),
  }
}
