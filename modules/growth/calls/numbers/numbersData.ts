import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { changeRow } from '~/shared/records/changeRow'

const columns = `id, phone_number, country_code, friendly_name, owner_user_id, route_ring_group_id, greeting,
  kb_collection_id, voice_agent_id, is_active` as const

/** As many signs are read aloud before the caller has lost patience. */
export const longestGreeting = 400

export const managedNumbersQuery = (workspaceId: string) =>
  backendQuery(['managed-numbers', workspaceId], () =>
    backendClient.from('phone_numbers').select(columns).eq('workspace_id', workspaceId).order('created_at').order('id'),
  )

export const useManagedNumbers = () => useQuery(managedNumbersQuery(useWorkspaceId()))

export type ManagedNumber = NonNullable<ReturnType<typeof useManagedNumbers>['data']>[number]
type Changes = Database['public']['Tables']['phone_numbers']['Update']

/** All that shows who has which number. */
export const numberLists = ['managed-numbers', 'call-phone-numbers', 'user-assigned-phones']

/** Changes how a number is run. It shows at once, and is put back if the backend refuses. */
export function useNumberChange(failureTitle: string) {
  const queryClient = useQueryClient()
  const { queryKey } = managedNumbersQuery(useWorkspaceId())
  return useMutation({
    mutationFn: ({ id, ...changes }: Changes & { id: string }) => changeRow('phone_numbers', id, changes),
    onMutate: async (changed) => {
      await queryClient.cancelQueries({ queryKey })
      const before = queryClient.getQueryData<ManagedNumber[]>(queryKey)
      queryClient.setQueryData<ManagedNumber[]>(queryKey, (rows) =>
        rows?.map((row) => (row.id === changed.id ? { ...row, ...changed } : row)),
      )
      return { before: before?.find(({ id }) => id === changed.id) }
    },
    onError: (_error, _changed, kept) =>
      queryClient.setQueryData<ManagedNumber[]>(queryKey, (rows) =>
        rows?.map((row) => (row.id === kept?.before?.id ? kept.before : row)),
      ),
    onSettled: () => Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
    meta: { failureTitle },
  })
}

/** The folders from which a number can be asked. */
export const useKnowledgeFolders = () => {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(['number-knowledge', workspaceId], () =>
      backendClient
        .from('knowledge_folders')
        .select('id, name')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .not('exclude_from_ai', 'is', true)
        .order('name'),
    ),
  )
}
