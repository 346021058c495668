import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The logos of several workspaces by their ids; one without a logo is missing. */
export function useWorkspaceLogos(workspaceIds: string[]) {
  const ids = [...new Set(workspaceIds.filter(Boolean))].toSorted()
  return useQuery({
    queryKey: ['workspace-logos', ids],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('workspaces').select('id, logo_url, brand_logo_url, favicon_url').in('id', ids)
      const { data } = await found.abortSignal(signal).throwOnError()
      const logos = data.flatMap(({ id, brand_logo_url, logo_url, favicon_url }) => {
        const logo = brand_logo_url || logo_url || favicon_url
        return logo ? [[id, logo] as const] : []
      })
      return new Map(logos)
    },
    enabled: ids.length > 0,
    staleTime: 60_000,
  })
}
