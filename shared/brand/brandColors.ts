import { queryOptions, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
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

/** The colours of a palette that are no gradients. */
export const paletteColors = (stored: Json) =>
  brandColorsOf(stored)
    .filter(({ type }) => type === 'solid')
    .map(({ hex, name }) => ({ value: hex.toLowerCase(), label: name }))

export type BrandPalette = { id: string; name: string; colors: Option[] }

/** The palettes that the brand has beside its kits, the newest first. */
export const brandPalettesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['brand-colors', workspaceId, 'palettes'],
    staleTime: 5 * 60_000,
    enabled: workspaceId !== '',
    queryFn: async ({ signal }): Promise<BrandPalette[]> => {
      const { data } = await backendClient
        .from('brand_hub_assets')
        .select('id, name, data')
        .match({ workspace_id: workspaceId, asset_class: 'color_palette' })
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data.flatMap(({ id, name, data: stored }) => {
        const colors = paletteColors(stored)
        return colors.length > 0 ? [{ id, name, colors }] : []
      })
    },
  })

/** For wherever a colour is picked: those of the active kit, else of the default one, and behind them each palette by its name. */
export function useBrandSwatches(workspaceId: string, { enabled = true } = {}) {
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  const kitId = (brandKitEnabled && activeBrandKitId) || undefined
  const kit = useQuery({ ...brandSwatchesQuery(workspaceId, kitId), enabled })
  const beside = useQuery({ ...brandPalettesQuery(workspaceId), enabled: enabled && workspaceId !== '' })
  const [ofKit, palettes] = [kit.data, beside.data]
  const data = useMemo(() => {
    const named = palettes?.flatMap(({ name, colors }) => colors.map((color) => ({ ...color, group: name })))
    return ofKit && [...ofKit, ...(named ?? [])]
  }, [ofKit, palettes])
  return { data, isLoading: kit.isLoading || beside.isLoading }
}

/** Each colour once, however it is written. */
export function eachOnce<Color extends { value: string }>(colors: Color[]): Color[] {
  const first = new Map<string, Color>()
  for (const color of colors) if (!first.has(color.value.toLowerCase())) first.set(color.value.toLowerCase(), color)
  return [...first.values()]
}

/** In what something new begins: the colours of the kit, else those of the palettes, each once. */
export function leadingColors(swatches: Option[] = []): Option[] {
  const ofKit = swatches.filter(({ group }) => group === undefined)
  return eachOnce(ofKit.length > 0 ? ofKit : swatches)
}
