import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { readColor } from '~/packages/core/brand/readColor'
import type { Option } from '~/shared/ui/options'
import { normalizeBrandColors } from './brandKits'

/** The colours of a workspace's brand with their names, the most important first: those of its kit, else the one of its settings. */
export function brandSwatchesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['brand-colors', workspaceId],
    staleTime: 5 * 60_000,
    queryFn: async ({ signal }): Promise<Option[]> => {
      const kits = backendClient
        .from('brand_kits')
        .select('colors')
        .eq('workspace_id', workspaceId)
        .order('is_default', { ascending: false })
        .order('created_at', { ascending: false })
        .limit(1)
      const [{ data }, workspace] = await Promise.all([
        kits.abortSignal(signal).throwOnError(),
        backendClient.from('workspaces').select('settings').eq('id', workspaceId).abortSignal(signal).throwOnError(),
      ])
      const colors = normalizeBrandColors(data[0]?.colors)
      const { primary_color = null } = jsonObject(jsonObject(workspace.data[0]?.settings).branding)
      const swatches = (colors.length > 0 ? colors : normalizeBrandColors([primary_color])).flatMap(
        ({ name, value }) => {
          const color = readColor(value)
          return color ? { value: color, label: name } : []
        },
      )
      // Two names for one colour are one choice.
      return swatches.filter(({ value }, at) => swatches.findIndex((one) => one.value === value) === at)
    },
  })
}

/** The same colours without their names. */
export const brandColorsQuery = (workspaceId: string) =>
  queryOptions({ ...brandSwatchesQuery(workspaceId), select: (swatches) => swatches.map(({ value }) => value) })
