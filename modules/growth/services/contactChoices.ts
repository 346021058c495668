import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Option } from '~/shared/ui/options'

/** What contacts and companies can be narrowed by. */
export const contactChoicesQuery = (workspaceId: string) =>
  backendQuery(
    ['contact-choices', workspaceId],
    () => backendClient.rpc('contact_choices', { p_workspace_id: workspaceId }),
    { staleTime: 60_000 },
  )

/** The tags that contacts or companies have, to be chosen in a filter. */
export function useTagOptions(column: 'tags' | 'company_tags'): Option[] {
  const { data } = useQuery(contactChoicesQuery(useWorkspaceId()))
  return (data?.[0]?.[column] ?? []).map((value) => ({ value, label: value }))
}
