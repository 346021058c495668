import { queryOptions, useQuery } from '@tanstack/react-query'
import { readColor } from '~/packages/core/brand/readColor'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useActiveBrandKit } from './activeBrandKit'
import { colorsOfSettings, listOf, normalizeBrandColors } from './brandKits'

export type GradientStop = { color: string; opacity: number; position: number }
export type BrandGradient = { name: string; gradientType: string; angle?: number; stops: GradientStop[] }
export type ColorCombination = {
  id: string
  name: string
  tags: string[]
  colors: { hex: string; name: string; role: string }[]
  bgMode: string
  bgHex: string
}
export type KitLooks = {
  name: string
  colors: { value: string; label: string }[]
  gradients: BrandGradient[]
  combinations: ColorCombination[]
}

const figure = (value: Json | undefined): number | undefined => (typeof value === 'number' ? value : undefined)

/** The gradients among stored colours. */
export function brandGradients(colors: Json[]): BrandGradient[] {
  return colors.flatMap((entry) => {
    const { type, name, stops, gradientType, angle } = jsonObject(entry)
    const read = listOf(stops).flatMap((stop) => {
      const { color, opacity, position } = jsonObject(stop)
      const hex = readColor(jsonText(color))
      return hex ? [{ color: hex, opacity: figure(opacity) ?? 100, position: figure(position) ?? 0 }] : []
    })
    if (type !== 'gradient' || read.length < 2) return []
    return [
      { name: jsonText(name), gradientType: jsonText(gradientType) || 'linear', angle: figure(angle), stops: read },
    ]
  })
}

type CombinationRow = { id: string; name: string; data: Json; tags: string[] | null }
const grounds: Record<string, string> = { light: '#FFFFFF', dark: '#111111' }

export const mapColorCombinations = (rows: CombinationRow[]): ColorCombination[] =>
  rows.map(({ id, name, data, tags }) => {
    const { bg_mode, custom_bg, background, colors, tags: own } = jsonObject(data)
    const bgMode = jsonText(bg_mode) || 'light'
    return {
      id,
      name,
      bgMode,
      bgHex: grounds[bgMode] ?? (jsonText(custom_bg) || jsonText(background) || '#FFFFFF'),
      tags: Array.isArray(own) ? own.filter((tag) => typeof tag === 'string') : (tags ?? []),
      colors: listOf(colors).map((color) => {
        const { hex, name: called, role } = jsonObject(color)
        return {
          hex: jsonText(hex) || '#000000',
          name: jsonText(called) || jsonText(hex) || 'Color',
          role: jsonText(role) || 'unassigned',
        }
      }),
    }
  })

const mostCombinations = 20

/** What stands for a kit until there is one. */
async function kitOfSettings(workspaceId: string, signal: AbortSignal) {
  const workspaces = backendClient.from('workspaces').select('name, settings').eq('id', workspaceId)
  const { data } = await workspaces.abortSignal(signal).maybeSingle().throwOnError()
  return data && { name: data.name, colors: colorsOfSettings(data.settings), brand_kit_asset_refs: [] }
}

/** All that a kit has for painting: the one that was chosen, else the default one. */
export const kitLooksQuery = (workspaceId: string, kitId?: string) =>
  queryOptions({
    queryKey: ['brand-colors', workspaceId, kitId ?? 'default', 'looks'],
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
    queryFn: async ({ signal }): Promise<KitLooks> => {
      const kits = backendClient
        .from('brand_kits')
        .select(
          'id, name, colors, brand_kit_asset_refs(sort_order, brand_hub_assets(id, name, asset_class, data, tags))',
        )
        .eq('workspace_id', workspaceId)
        .order('is_default', { ascending: false })
        .order('created_at', { ascending: false })
      const { data } = await kits.abortSignal(signal).throwOnError()
      const kit = data.find(({ id }) => id === kitId) ?? data[0] ?? (await kitOfSettings(workspaceId, signal))
      const linked = (kit?.brand_kit_asset_refs ?? [])
        .toSorted((one, other) => (one.sort_order ?? 0) - (other.sort_order ?? 0))
        .flatMap(({ brand_hub_assets: asset }) => asset ?? [])
      const palettes = linked.filter(({ asset_class }) => asset_class === 'color_palette')
      const all = [kit?.colors ?? null, ...palettes.map((palette) => palette.data)]
      const colors = all.flatMap(normalizeBrandColors).flatMap(({ name, value }) => {
        const hex = readColor(value)
        return hex ? [{ value: hex, label: name }] : []
      })
      const entries = all.flatMap((stored) => (Array.isArray(stored) ? stored : listOf(jsonObject(stored).colors)))
      let combinations = linked.filter(({ asset_class }) => asset_class === 'color_combination')
      if (!linked.length) {
        const newest = backendClient
          .from('brand_hub_assets')
          .select('id, name, asset_class, data, tags')
          .match({ workspace_id: workspaceId, asset_class: 'color_combination' })
          .order('created_at', { ascending: false })
          .limit(mostCombinations)
        combinations = (await newest.abortSignal(signal).throwOnError()).data
      }
      return {
        name: kit?.name ?? '',
        colors: colors.filter(({ value }, at) => colors.findIndex((one) => one.value === value) === at),
        gradients: brandGradients(entries),
        combinations: mapColorCombinations(combinations),
      }
    },
  })

/** What the active kit has for painting. */
export function useKitLooks(workspaceId: string) {
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  return useQuery(kitLooksQuery(workspaceId, (brandKitEnabled && activeBrandKitId) || undefined))
}
