import type { SupabaseClient } from '@supabase/supabase-js'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'

type Tables = Database['public']['Tables']
type PeopleTable = Extract<
  keyof Tables,
  `plotvex_${string}` | `workforce_${string}` | 'time_entries' | 'overtime_rules' | 'employee_improvement_reports'
>
/** The table is known only by its name here. */
const backend: SupabaseClient = backendClient

/** Makes, changes and deletes rows of one table. A form closes once its row is stored, and not before. */
export function useRows<Table extends PeopleTable>(table: Table) {
  type New = Omit<Tables[Table]['Insert'], 'workspace_id'> & { id: string }
  const { t } = useTranslation('hr')
  const refresh = useTableRefresh()
  const caller = useCaller()
  const save = useMutation({
    mutationFn: async ({ row }: { row: New | New[]; done?: string }) => {
      const rows: object[] = Array.isArray(row) ? row : [row]
      const stored = rows.map((one) => ({ ...one, workspace_id: caller().workspaceId }))
      requireChanged<unknown>((await backend.from(table).upsert(stored).select('id').throwOnError()).data)
    },
    onSuccess: async (_, { done }) => {
      if (done) showToast({ title: done })
      await refresh(table)
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  const change = useMutation({
    mutationFn: ({ id, changes }: { id: string; changes: Tables[Table]['Update'] }) => changeRow(table, id, changes),
    onSuccess: () => refresh(table),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow(table, id),
    onSuccess: () => refresh(table),
    meta: { failureTitle: t('notDeleted', 'This could not be deleted') },
  })
  return { save, change, remove }
}
