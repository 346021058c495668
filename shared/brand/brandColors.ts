import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { readColor } from '~/packages/core/brand/readColor'
import type { Option } from '~/shared/ui/options'
import { useActiveBrandKit } from './activeBrandKit'
import { colorsOfSettings, normalizeBrandColors } from './brandKits'

/** The colours of a workspace's brand with their names, the most important first: those of its kit, else those of its settings. */
export function brandSwatchesQuery(workspaceId: string, kitId?: string) {
  return queryOptions({
    queryKey: ['brand-colors', workspaceId, ...(kitId ? [kitId] : [])],
    staleTime: 5 * 60_000,
    queryFn: async ({ signal }): Promise<Option[]> => {
      const kits = backendClient
        .from('brand_kits')
        .select('id, colors')
        .eq('workspace_id', workspaceId)
        .order('is_default', { ascending: false })
        .order('created_at', { ascending: false })
        .limit(kitId ? 1000 : 1)
      const [{ data }, workspace] = await Promise.all([
        kits.abortSignal(signal).throwOnError(),
        backendClient.from('workspaces').select('settings').eq('id', workspaceId).abortSignal(signal).throwOnError(),
      ])
      const colors = normalizeBrandColors((data.find(({ id }) => id === kitId) ?? data[0])?.colors)
      const ours = normalizeBrandColors(colorsOfSettings(workspace.data[0]?.settings))
      const swatches = (colors.length > 0 ? colors : ours).flatMap(({ name, value }) => {
        const color = readColor(value)
        return color ? { value: color, label: name } : []
      })
      // Two names for one colour are one choice.
      return swatches.filter(({ value }, at) => swatches.findIndex((one) => one.value === value) === at)
    },
  })
}

/** Those of the active kit, else of the default one. */
export function useBrandSwatches(workspaceId: string, { enabled = true } = {}) {
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  return useQuery({ ...brandSwatchesQuery(workspaceId, (brandKitEnabled && activeBrandKitId) || undefined), enabled })
}
