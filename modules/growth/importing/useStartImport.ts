import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useCaller } from '~/shared/records/useCaller'
import type { ImportRun } from './importsData'
import { startImport, type ImportOrder } from './runImport'

/** Begins an import, which goes on by itself. */
export function useStartImport() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const caller = useCaller()
  return useMutation({
    mutationFn: (order: Omit<ImportOrder, 'workspaceId' | 'userId'>): Promise<ImportRun> =>
      startImport(queryClient, { ...caller(), ...order }, t('import.title', 'Import')),
    meta: { failureTitle: t('import.notBegun', 'The import could not begin') },
  })
}
