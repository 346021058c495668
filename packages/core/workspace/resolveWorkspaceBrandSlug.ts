import { pageBrand } from '~/packages/core/brand/brandName'
import { localText } from '~/packages/db/textStore'

type StoredBrand = {
  brand_slug: string | null
  /** How a workspace came over from the sister brand; "new" for one that was made here. */
  migrated_from_glimmora: string | null
}

/** Adds to a workspace the brand that it was made under, if any, and names one under which to show it in any case. */
export function resolveWorkspaceBrandSlug<Row extends StoredBrand>(row: Row) {
  const origin = row.migrated_from_glimmora?.trim().toLowerCase() ?? ''
  const sisterBrand = ['', 'new'].includes(origin) ? null : 'glimmora'
  const own = row.brand_slug?.trim() || null
  const cameBy = localText.get('onboarding_brand')?.trim()
  return {
    ...row,
    brand_slug: own || cameBy || sisterBrand || pageBrand(),
    provisioned_brand_slug: own ?? sisterBrand,
  }
}
