import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useCaller } from '~/shared/records/useCaller'
import type { ImportRun } from './importsData'
import { startImport, type ImportOrder } from './runImport'

/** Begins an import. `onBegin` gets its id as soon as the backend knows of it. */
export function useStartImport(onBegin: (runId: string) => void) {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const caller = useCaller()
  return useMutation({
    mutationFn: (order: Omit<ImportOrder, 'workspaceId' | 'userId'>): Promise<ImportRun> =>
      startImport(queryClient, { ...caller(), ...order }, t('import.title', 'Import')),
    onSuccess: ({ id }) => onBegin(id),
    meta: { failureTitle: t('import.notBegun', 'The import could not begin') },
  })
}
