import { type Query, useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ownChange } from '~/shared/live/ownChanges'
import { changeDatabase, changeRows, type DatabaseChange, invertChange } from './databaseChanges'
import { type Database, type DatabasePlace, databaseQuery, type RowsPart, storeChange } from './databasesData'

/** What the page does once for its history, and can do again. */
export type DatabaseStep = { redo: () => void; undo: () => void }
export type Perform = (change: DatabaseChange) => void

/** Changes show at once and are stored one after the other. Each is a step of the page, but for how columns look. */
export function useDatabaseChanges(
  { id, page_id, workspace_id, title }: DatabasePlace,
  onStep: (step: DatabaseStep) => void,
): Perform {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const show = useCallback(
    (change: DatabaseChange) => {
      const key = databaseQuery(id).queryKey
      void queryClient.cancelQueries({ queryKey: key })
      queryClient.setQueryData<Database | null>(key, (database) => database && changeDatabase(database, change))
      queryClient.setQueriesData<RowsPart>(
        { queryKey: [...key, 'rows'] },
        (part) => part && { ...part, rows: changeRows(part.rows, change) },
      )
    },
    [id, queryClient],
  )
  const { mutateAsync } = useMutation({
    scope: { id: `kb-database ${id}` },
    mutationFn: (change: DatabaseChange) => storeChange({ id, page_id, workspace_id, title }, change),
    // What could not be stored goes from the screen again, also without a connection.
    onError: (_error, change) => {
      show(invertChange(change))
      return queryClient.invalidateQueries({ queryKey: databaseQuery(id).queryKey })
    },
    meta: { failureTitle: t('database.notSaved', 'The change could not be saved') },
  })
  return useCallback(
    (change: DatabaseChange) => {
      const rowsKey = [...databaseQuery(id).queryKey, 'rows']
      const make = (wanted: DatabaseChange) => {
        show(wanted)
        ownChange(mutateAsync(wanted)).then(
          // In a long database all rows behind it have another place now, as do those of a board whose card was moved.
          async () => {
            const moved = wanted.kind === 'cell' ? wanted.propertyId : undefined
            if (wanted.kind !== 'row' && !moved) return
            const predicate = ({ meta }: Query) => wanted.kind === 'row' || meta?.columnsOf === moved
            await queryClient.invalidateQueries({ queryKey: rowsKey, predicate })
          },
          () => undefined,
        )
      }
      // A new choice stays when the cell for which it was made gets its old value back.
      const isNoStep =
        change.kind === 'look' || (change.kind === 'column' && change.next.option && !change.previous.option)
      if (isNoStep) make(change)
      else onStep({ redo: () => make(change), undo: () => make(invertChange(change)) })
    },
    [id, onStep, mutateAsync, queryClient, show],
  )
}
