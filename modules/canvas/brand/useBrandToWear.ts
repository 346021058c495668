import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { type EditorBrand, toEditorBrand } from '~/modules/create/services/toEditorBrand'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { eachOnce } from '~/shared/brand/brandColors'
import { colorAssetToBrandColors } from '~/shared/brand/brandEntries'
import { brandTypographyStyles, defaultKitOf } from '~/shared/brand/brandKits'
import { kitAssetsQuery } from '~/shared/brand/brandKitsData'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import type { WornBrand } from './applyBrandKit'
import { type BrandAssetSelection, keepBrandAssetSelection, loadBrandAssetSelection } from './assetSelection'
import { brandLogosQuery } from '~/shared/brand/brandLogosQuery'

type KitAssets = Parameters<typeof colorAssetToBrandColors>[0][]
type Part = 'colorIds' | 'fontIds' | 'logoIds'

/** The logos of the kit that somebody works with. */
export function useKitLogos(kitId?: string) {
  const workspaceId = useWorkspaceId()
  const { data: kits = [] } = useBrandKits()
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  const active = kits.find(({ id }) => id === (kitId ?? (brandKitEnabled && activeBrandKitId))) ?? defaultKitOf(kits)
  const { data: assets } = useQuery(kitAssetsQuery(workspaceId, active?.id ?? ''))
  const { data: logos } = useQuery({ ...brandLogosQuery(assets ?? []), enabled: assets !== undefined })
  return { kits, kit: active, logos, assets }
}

/** With the colours and palettes of the library that belong to the kit, each colour once. */
function withPalettes(brand: EditorBrand, assets: KitAssets): EditorBrand {
  const linked = assets.flatMap((asset) => colorAssetToBrandColors(asset))
  const all = [...brand.colors, ...linked.map(({ tag = 'custom', ...color }) => ({ ...color, role: tag }))]
  return { ...brand, colors: eachOnce(all) }
}

/** A kit of the brand without what the person leaves out of it, which this browser remembers for each kit. */
export function useBrandToWear() {
  const [kitId, chooseKit] = useState<string>()
  const { kits, kit, logos, assets = [] } = useKitLogos(kitId)
  const [changed, setChanged] = useState<{ kitId: string; selection: BrandAssetSelection }>()
  const selection = kit && changed?.kitId === kit.id ? changed.selection : loadBrandAssetSelection(kit?.id)
  const isWorn = (part: Part, id: string) => !selection[part].includes(id)
  function wear(part: Part, ids: string[], isOn: boolean): void {
    if (!kit) return
    const others = selection[part].filter((id) => !ids.includes(id))
    const next = { ...selection, [part]: isOn ? others : [...others, ...ids] }
    keepBrandAssetSelection(kit.id, next)
    setChanged({ kitId: kit.id, selection: next })
  }
  const brand = kit && withPalettes(toEditorBrand(kit), assets)
  const fonts = brand?.fonts.filter(({ id }) => isWorn('fontIds', id)) ?? []
  const left = new Set(brand?.fonts.filter(({ id }) => !isWorn('fontIds', id)).map(({ family }) => family))
  const worn: WornBrand = {
    colors: brand?.colors.filter(({ id }) => isWorn('colorIds', id)) ?? [],
    fonts,
    textStyles: kit ? brandTypographyStyles(kit).filter(({ fontFamily = '' }) => !left.has(fontFamily)) : [],
    logos: logos?.filter(({ id }) => isWorn('logoIds', id)) ?? [],
  }
  return { kits, kit, brand, logos, worn, isWorn, wear, chooseKit }
}
