import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCaller } from '~/shared/records/useCaller'
import type { ImportRun } from './importsData'
import { startImport, type ImportOrder } from './runImport'
import { useTellEnd } from './useTellEnd'

/** Begins an import, which goes on by itself. */
export function useStartImport() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const tellEnd = useTellEnd()
  return useMutation({
    mutationFn: ({ onEnd, ...order }: Omit<ImportOrder, 'workspaceId' | 'userId'>): Promise<ImportRun> => {
      const end = (run: ImportRun) => {
        onEnd?.(run)
        tellEnd(run)
      }
      return startImport(queryClient, { ...caller(), ...order, onEnd: end }, t('import.title', 'Import'))
    },
    meta: { failureTitle: t('import.notBegun', 'The import could not be started') },
  })
}
