import { type BrandColor, brandColorsOf, type BrandFont, brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useDamBrandAssets } from '~/shared/brand/assets/useBrandAssets'
import { useBrandKits } from '~/shared/brand/useBrandKits'

export type CompanyPalette = { id: string; colors: BrandColor[] }

/** The brand of the workspace: the colours and typefaces of its kits, and what lies in its library. */
export function useCompanyBrand() {
  const kits = useBrandKits()
  const files = useDamBrandAssets('logo,image,element,color_palette')
  const all = files.data?.pages.flatMap(({ data }) => data) ?? []
  const ofClass = (...wanted: string[]): BrandAssetRow[] =>
    all.filter(({ asset_class }) => wanted.includes(asset_class ?? ''))
  const palettes: CompanyPalette[] = [
    ...(kits.data ?? []).map(({ id, colors }) => ({ id, colors: brandColorsOf(colors) })),
    ...ofClass('color_palette').map(({ id, data }) => ({ id, colors: brandColorsOf(data) })),
  ]
  const fonts = new Map<string, BrandFont>()
  for (const font of (kits.data ?? []).flatMap((kit) => brandFontsOf(kit.fonts)))
    if (!fonts.has(font.family)) fonts.set(font.family, font)
  return {
    palettes: palettes.filter(({ colors }) => colors.length > 0),
    fonts: [...fonts.values()],
    logos: ofClass('logo'),
    brandAssets: ofClass('image', 'element'),
    isLoading: kits.isLoading || files.isLoading,
  }
}
