import { type BrandColor, brandColorsOf, type BrandFont, brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useDamBrandAssets } from '~/shared/brand/assets/useBrandAssets'
import { useBrandKits } from '~/shared/brand/useBrandKits'

export type CompanyPalette = { id: string; colors: BrandColor[] }

/** The brand of the workspace: the colours and typefaces of its kits, and what lies in its library. */
export function useCompanyBrand() {
  const kits = useBrandKits()
  // Each by itself: among many pictures the few palettes would not be on the first page.
  const [logos, files, colors] = [
    useDamBrandAssets('logo'),
    useDamBrandAssets('image,element'),
    useDamBrandAssets('color_palette'),
  ]
  const rowsOf = ({ data }: typeof files): BrandAssetRow[] => data?.pages.flatMap((page) => page.data) ?? []
  const palettes: CompanyPalette[] = [
    ...(kits.data ?? []).map(({ id, colors }) => ({ id, colors: brandColorsOf(colors) })),
    ...rowsOf(colors).map(({ id, data }) => ({ id, colors: brandColorsOf(data) })),
  ]
  const fonts = new Map<string, BrandFont>()
  for (const font of (kits.data ?? []).flatMap((kit) => brandFontsOf(kit.fonts)))
    if (!fonts.has(font.family)) fonts.set(font.family, font)
  return {
    palettes: palettes.filter(({ colors }) => colors.length > 0),
    fonts: [...fonts.values()],
    logos: rowsOf(logos),
    brandAssets: rowsOf(files),
    isLoading: [kits, logos, files, colors].some(({ isLoading }) => isLoading),
  }
}
