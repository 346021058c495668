import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import { contactQueries } from '~/shared/customers/contactQueries'

const columns = 'id, first_name, last_name, email, phone, avatar_url'

type NamedPerson = {
  /** So that a second try adds nobody again. */ id?: string
  first_name: string
  last_name: string | null
  email: string | null
}

/** Makes a contact of somebody without leaving the page, or finds the one at their address. */
export function useQuickCreateContact() {
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  return useMutation({
    mutationFn: async (person: NamedPerson & { phone?: string | null; company_id?: string | null }) => {
      const contacts = backendClient.from('hub_contacts')
      if (person.email) {
        // A colleague may have made one of the same mail.
        const same = contacts.select(columns).eq('workspace_id', workspace_id).is('deleted_at', null)
        const [known] = (await same.ilike('email', literal(person.email)).order('created_at').limit(1).throwOnError())
          .data
        if (known) return known
      }
      const row = { id: crypto.randomUUID(), ...person, workspace_id }
      return (await contacts.upsert(row).select(columns).single().throwOnError()).data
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
