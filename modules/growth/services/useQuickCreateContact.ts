import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { contactQueries } from './contactQueries'

type NamedPerson = { first_name: string; last_name: string | null; email: string | null }

/** Makes a contact of somebody without leaving the page. */
export function useQuickCreateContact() {
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  return useMutation({
    mutationFn: async (person: NamedPerson & { phone?: string | null; company_id?: string | null }) => {
      const row = { id: crypto.randomUUID(), ...person, workspace_id }
      const made = backendClient
        .from('hub_contacts')
        .upsert(row)
        .select('id, first_name, last_name, email, phone, avatar_url')
      return (await made.single().throwOnError()).data
    },
    meta: { tellsFailure: true },
    onSuccess: () => {
      for (const list of contactQueries) void queryClient.invalidateQueries({ queryKey: [list] })
      for (const list of ['entity-search', 'entity-by-id']) {
        void queryClient.invalidateQueries({ queryKey: [list, 'contact'] })
      }
    },
  })
}
