import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ownChange } from '~/shared/live/ownChanges'
import { changeDatabase, changeRows, type DatabaseChange, invertChange } from './databaseChanges'
import { type Database, databaseQuery, type RowsPart, storeChange } from './databasesData'

/** What the page does once for its history, and can do again. */
export type DatabaseStep = { redo: () => void; undo: () => void }
type Place = Pick<Database, 'id' | 'page_id'>
export type Perform = (change: DatabaseChange) => void

/** Changes show at once and are stored one after the other. Each is a step of the page, but for how columns look. */
export function useDatabaseChanges({ id, page_id }: Place, onStep: (step: DatabaseStep) => void): Perform {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const { queryKey } = databaseQuery(id)
  const { mutateAsync } = useMutation({
    scope: { id: `kb-database ${id}` },
    mutationFn: (change: DatabaseChange) => storeChange({ id, page_id }, change),
    // What could not be stored goes from the screen again.
    onError: () => queryClient.invalidateQueries({ queryKey }),
    meta: { failureTitle: t('database.notSaved', 'The change could not be saved') },
  })
  const make = (change: DatabaseChange) => {
    void queryClient.cancelQueries({ queryKey })
    queryClient.setQueryData<Database | null>(queryKey, (database) => database && changeDatabase(database, change))
    queryClient.setQueriesData<RowsPart>(
      { queryKey: [...queryKey, 'rows'] },
      (part) => part && { ...part, rows: changeRows(part.rows, change) },
    )
    const isCounted = change.kind === 'row'
    ownChange(mutateAsync(change)).then(
      // In a long database all rows behind it have another place now.
      () => isCounted && queryClient.invalidateQueries({ queryKey: [...queryKey, 'rows'] }),
      () => undefined,
    )
  }
  const perform = (change: DatabaseChange) =>
    change.kind === 'look' ? make(change) : onStep({ redo: () => make(change), undo: () => make(invertChange(change)) })
  // Rows are drawn anew only when they change, not with each change.
  // oxlint-disable-next-line react-hooks/exhaustive-deps
  return useCallback(perform, [id, onStep, mutateAsync, queryClient])
}
