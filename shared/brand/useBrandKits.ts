import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { colorsOfSettings, withBrandColor } from './brandKits'
import { brandKitsQuery, changeBrandKit, createBrandKit, defaultBrandLogoQuery } from './brandKitsData'

/** The brand kits of the workspace. */
export const useBrandKits = () => useQuery(brandKitsQuery(useWorkspaceId()))

const listsOf = (workspaceId: string) => [['brand-kits', workspaceId], ['brand-colors', workspaceId], ['workspaces']]

/** Adds a colour to a kit, or begins a kit with it. */
export function useAddBrandColor(meta: { failureTitle: string }) {
  const workspaceId = useWorkspaceId()
  const { currentWorkspace } = useCurrentWorkspace()
  const queryClient = useQueryClient()
  return useMutation({
    meta,
    mutationFn: async ({
      kitId,
      kitName,
      name,
      hex,
    }: {
      kitId?: string
      kitName: string
      name: string
      hex: string
    }) => {
      if (!kitId) {
        const colors = withBrandColor(colorsOfSettings(currentWorkspace?.settings), name, hex)
        return createBrandKit(workspaceId, { name: kitName, colors, fonts: [] })
      }
      const color = { action: 'add_color', colorName: name, hexValue: hex } as const
      return changeBrandKit(workspaceId, { id: kitId, edits: [color] })
    },
    onSuccess: () => Promise.all(listsOf(workspaceId).map((queryKey) => queryClient.invalidateQueries({ queryKey }))),
  })
}

/** The logo of the default kit. */
export function useDefaultBrandLogo({ enabled = true }: { enabled?: boolean } = {}) {
  const workspaceId = useWorkspaceId()
  const query = defaultBrandLogoQuery(workspaceId, useQueryClient())
  const { data, isLoading } = useQuery({ ...query, enabled: enabled && workspaceId !== '' })
  return { logoUrl: data?.logoUrl ?? null, defaultKitId: data?.defaultKitId ?? null, isLoading }
}
