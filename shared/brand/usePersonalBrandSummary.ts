import { useInfiniteQuery } from '@tanstack/react-query'
import type { BrandColor, BrandFont } from '~/packages/core/brand/brandKitEdits'
import { assetsQuery } from './assets/brandAssets'
import type { BrandAssetRow } from './assets/BrandAssetsClient'
import { useAssetPlace } from './assets/useBrandAssets'
import { usePersonalBrandKit } from './usePersonalBrandKit'

export type PersonalBrand = {
  colors: BrandColor[]
  logos: BrandAssetRow[]
  fonts: BrandFont[]
  brandAssets: BrandAssetRow[]
}

/** How much of a brand is there, in percent: colours, logos, typefaces and pictures count the same. */
export const completionOf = ({ colors, logos, fonts, brandAssets }: PersonalBrand): number =>
  25 * [colors, logos, fonts, brandAssets].filter((section) => section.length > 0).length

/** What a person keeps as their own brand, and how complete that is. */
export function usePersonalBrandSummary() {
  const { formData, kitId, isLoading } = usePersonalBrandKit()
  const files = useInfiniteQuery(assetsQuery('personal', useAssetPlace(), 'logo,image,element'))
  const all = files.data?.pages.flatMap(({ data }) => data) ?? []
  const ofClass = (assetClass: string) => all.filter((asset) => asset.asset_class === assetClass)
  const brand: PersonalBrand = {
    colors: formData.colors.colors,
    logos: ofClass('logo'),
    fonts: formData.fonts,
    brandAssets: [...ofClass('image'), ...ofClass('element')],
  }
  return { ...brand, kitId, completionPct: completionOf(brand), isLoading: isLoading || files.isLoading }
}
