import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { colorsOfSettings, withBrandColor } from './brandKits'
import { brandKitsQuery, changeBrandKit, createBrandKit, defaultBrandLogoQuery } from './brandKitsData'
import { localKits } from './localBrandKits'

/** The brand kits of the workspace. */
export const useBrandKits = () => useQuery(brandKitsQuery(useWorkspaceId()))

const listsOf = (workspaceId: string) => [['brand-kits', workspaceId], ['brand-colors', workspaceId], ['workspaces']]

/** Begins a kit with the colours that the workspace has in its settings. */
export function useCreateBrandKit(meta: { failureTitle: string }) {
  const workspaceId = useWorkspaceId()
  const { currentWorkspace } = useCurrentWorkspace()
  const queryClient = useQueryClient()
  return useMutation({
    meta,
    mutationFn: (name: string) => {
      const colors = colorsOfSettings(currentWorkspace?.settings)
      const stored = colors.reduce<Json[]>((known, color) => withBrandColor(known, color.name, color.hex), [])
      return createBrandKit(workspaceId, { name, colors: stored, fonts: [] })
    },
    onSuccess: () => Promise.all(listsOf(workspaceId).map((queryKey) => queryClient.invalidateQueries({ queryKey }))),
  })
}

/** Brings the kits that somebody made before signing in into the workspace. One that arrived is no longer kept here. */
export function useOfferLocalKits(meta: { failureTitle: string }) {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    meta,
    mutationFn: async () => {
      for (const { id, name, colors, fonts } of localKits.get()) {
        const stored = colors.reduce<Json[]>((known, color) => withBrandColor(known, color.name, color.value), [])
        // oxlint-disable-next-line no-await-in-loop -- each is forgotten once it is stored
        await createBrandKit(workspaceId, { name, colors: stored, fonts })
        localKits.remove(id)
      }
    },
    onSettled: () => Promise.all(listsOf(workspaceId).map((queryKey) => queryClient.invalidateQueries({ queryKey }))),
  })
}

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
