import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** What stands on each account at the end of a day, in the books of the chosen company. */
export function useTrialBalance(day: string) {
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  return useQuery({
    queryKey: ['trial-balance', workspaceId, day, selectedEntityId],
    queryFn: async ({ signal }) => {
      const wish = {
        p_workspace_id: workspaceId,
        p_as_of_date: day,
        ...(selectedEntityId && { p_entity_id: selectedEntityId }),
      }
      return fetchAllRows(() =>
        backendClient.rpc('get_trial_balance', wish).order('code').order('account_id').abortSignal(signal),
      )
    },
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}
