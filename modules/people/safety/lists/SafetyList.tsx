/*
 * Wraps a table in the loading and empty states of its query and puts the buttons for adding where
 * they fit. With rows they stand in a bar above the table; without rows they move into the empty
 * state, so the first entry can still be added. The props it doesn't use itself pass straight
 * through to DataTable.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Plus, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'
import { DataTable, type DataTableProps } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'

/**
 * The picked props keep their DataTable types, so columns and menus are checked against the row
 * type that the query delivers.
 */
type Props<Row> = Pick<DataTableProps<Row>, 'label' | 'nameOf' | 'columns' | 'menuOf' | 'listRow'> & {
  query: UseQueryResult<Row[]>
  empty: { icon: LucideIcon; title: string; text: string }
  add?: { label: string; onClick: () => void }
  /** A second button beside the one that adds. */
  other?: ReactNode
}

/** A list of site safety with the way to add to it. */
export function SafetyList<Row extends { id: string }>({ query, empty, add, other, ...table }: Props<Row>) {
  // Undefined when add is missing, and the bar above the table is left out if there is no other
  // button either.
  const button = add && (
    <Button variant="primary" icon={Plus} onClick={add.onClick}>
      {add.label}
    </Button>
  )
  return (
    <QueryView
      query={query}
      empty={
        <EmptyState
          {...empty}
          actions={
            <>
              {other}
              {button}
            </>
          }
        />
      }
    >
      {(rows) => (
        <>
          {(other || button) && (
            <div className="flex shrink-0 justify-end gap-2 px-4 py-2 md:px-6">
              {other}
              {button}
            </div>
          )}
          <DataTable {...table} rows={rows} />
        </>
      )}
    </QueryView>
  )
}
