import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { brandKitsQuery, defaultBrandLogoQuery, setDefaultBrandKit } from './brandKitsData'

/** The brand kits of the workspace. */
export const useBrandKits = () => useQuery(brandKitsQuery(useWorkspaceId()))

/** Makes another kit the one that counts where nobody has chosen. */
export function useSetDefaultBrandKit() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (kitId: string) => {
      if (!workspaceId) throw new Error('No workspace selected')
      return setDefaultBrandKit(workspaceId, kitId)
    },
    onSuccess: () =>
      Promise.all(
        [['brand-kits', workspaceId], ['brand-colors', workspaceId], ['workspaces']].map((queryKey) =>
          queryClient.invalidateQueries({ queryKey }),
        ),
      ),
  })
}

/** The logo of the default kit. */
export function useDefaultBrandLogo({ enabled = true }: { enabled?: boolean } = {}) {
  const workspaceId = useWorkspaceId()
  const query = defaultBrandLogoQuery(workspaceId, useQueryClient())
  const { data, isLoading } = useQuery({ ...query, enabled: enabled && workspaceId !== '' })
  return { logoUrl: data?.logoUrl ?? null, defaultKitId: data?.defaultKitId ?? null, isLoading }
}
