/** Brands whose people move here. */
const sisterBrands = ['glimmora', 'flintpage']

type BrandMetadata = { brand_slug?: string; native_platform?: string }

/** What to note about the brand and phone that a person came with; undefined when it is noted already. */
export function brandMetadataUpdate(
  brandSlug: string | undefined,
  platform: string,
  known: BrandMetadata,
): Record<string, string> | undefined {
  const brand = brandSlug?.trim().toLowerCase()
  const device = platform === 'ios' || platform === 'android' ? platform : undefined
  const isNewBrand = Boolean(brand) && brand !== known.brand_slug?.trim().toLowerCase()
  if (!isNewBrand && (!device || device === known.native_platform)) return undefined
  return {
    ...(brand && { brand_slug: brand }),
    ...(device && { native_platform: device }),
    ...(brand && sisterBrands.includes(brand) && { [`from_${brand}`]: 'true' }),
  }
}
