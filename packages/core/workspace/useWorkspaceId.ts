import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The workspace that the signed-in person works in. */
export function useWorkspaceId(): string {
  const { data } = useQuery({
    queryKey: ['my-workspaces'],
    queryFn: async () => {
      const { data: workspaces } = await backendClient.from('workspaces').select('id').order('name').throwOnError()
      return workspaces
    },
  })
  return data?.[0]?.id ?? ''
}
