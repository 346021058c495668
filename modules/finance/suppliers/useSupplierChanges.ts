import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { useCaller } from '~/shared/records/useCaller'
import type { Supplier } from './suppliersData'

/** Making, changing and deleting suppliers. */
export function useSupplierChanges() {
  const { t } = useTranslation('bills')
  return useRecordChanges<Supplier>({
    kind: 'supplier',
    table: 'suppliers',
    lists: ['suppliers'],
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('suppliers.notCreated', 'The supplier could not be created'),
      deleted: (count) =>
        t('suppliers.deleted', {
          defaultValue_one: 'Supplier deleted',
          defaultValue_other: '{{count}} suppliers deleted',
          count,
        }),
    },
  })
}

/** Adds to what hangs on a supplier. With the id that the form keeps, a repeated request is the same row. */
export function useAddPart<Row>(add: (workspaceId: string, row: Row) => Promise<void>, failureTitle: string) {
  const queryClient = useQueryClient()
  const caller = useCaller()
  return useMutation({
    mutationFn: (row: Row) => add(caller().workspaceId, row),
    onSuccess: () => {
      for (const name of ['supplier-parts', 'suppliers']) void queryClient.invalidateQueries({ queryKey: [name] })
    },
    meta: { failureTitle },
  })
}
