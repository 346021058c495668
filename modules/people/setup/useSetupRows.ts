import type { SupabaseClient } from '@supabase/supabase-js'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { requireChanged } from '~/shared/records/requireChanged'

type Tables = Database['public']['Tables']
type SetupTable = 'leave_policies' | 'public_holidays' | 'employment_arrangements' | 'compensation_bands'

/** The table is known only by its name here. */
const backend: SupabaseClient = backendClient

/** Keeps and deletes what HR has set up in one table. A row with a known id replaces that one. */
export function useSetupRows<Table extends SetupTable>(table: Table) {
  const { t } = useTranslation('hrSetup')
  const refreshTables = useTableRefresh()
  const caller = useCaller()
  const onSuccess = () => refreshTables(table)
  const save = useMutation({
    mutationFn: async (rows: (Omit<Tables[Table]['Insert'], 'workspace_id'> & { id: string })[]) => {
      const workspace_id = caller().workspaceId
      const stored = rows.map((row) => ({ ...row, workspace_id }))
      requireChanged<unknown>((await backend.from(table).upsert(stored).select('id').throwOnError()).data)
    },
    onSuccess,
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow(table, id),
    onSuccess,
    meta: { failureTitle: t('notDeleted', 'This could not be deleted') },
  })
  return { save, remove }
}
