import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { okrLists } from './okrsData'

type Tables = Database['public']['Tables']
type Changed<Table extends 'hub_objectives' | 'hub_key_results'> = {
  id: string
  values: Pick<Tables[Table]['Update'], 'title' | 'health' | ('status' & keyof Tables[Table]['Update'])>
}

export const refreshOkrs = (queryClient: QueryClient) =>
  Promise.all(okrLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))

/** Writing goals down, saying how they go, and deleting them. */
export function useOkrChanges() {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const onSettled = () => refreshOkrs(queryClient)
  const notSaved = { failureTitle: t('okrs.notSaved', 'The goal could not be saved') }
  const notDeleted = { failureTitle: t('okrs.notDeleted', 'The goal could not be deleted') }
  return {
    create: useMutation({
      mutationFn: async (goal: { id: string; cycleId: string; title: string; keyResults: string[] }) => {
        const { id: p_id, cycleId: p_cycle_id, title: p_title, keyResults: p_key_results } = goal
        const values = { p_id, p_workspace_id: workspaceId, p_cycle_id, p_title, p_key_results }
        await backendClient.rpc('create_objective', values).throwOnError()
      },
      onSettled,
      meta: notSaved,
    }),
    saveObjective: useMutation({
      mutationFn: ({ id, values }: Changed<'hub_objectives'>) => changeRow('hub_objectives', id, values),
      onSettled,
      meta: notSaved,
    }),
    removeObjective: useMutation({
      mutationFn: (id: string) => deleteRow('hub_objectives', id),
      onSettled,
      meta: notDeleted,
    }),
    addKeyResult: useMutation({
      mutationFn: async (values: { id: string; objective_id: string; title: string }) => {
        await backendClient
          .from('hub_key_results')
          .insert({ ...values, workspace_id: workspaceId })
          .throwOnError()
      },
      onSettled,
      meta: notSaved,
    }),
    saveKeyResult: useMutation({
      mutationFn: ({ id, values }: Changed<'hub_key_results'>) => changeRow('hub_key_results', id, values),
      onSettled,
      meta: notSaved,
    }),
    removeKeyResult: useMutation({
      mutationFn: (id: string) => deleteRow('hub_key_results', id),
      onSettled,
      meta: notDeleted,
    }),
  }
}
