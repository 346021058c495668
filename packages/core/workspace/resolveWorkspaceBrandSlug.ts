import { buildSettings } from '~/packages/core/buildSettings'
import { hostRegistry } from '~/packages/core/hosts/hostRegistry'
import { localText } from '~/packages/db/textStore'

type StoredBrand = {
  brand_slug: string | null
  /** How a workspace came over from the sister brand; "new" for one that was made here. */
  migrated_from_glimmora: string | null
}

/** The brand of this address, else of this edition. */
function pageBrand(): string {
  const { flavour } = buildSettings
  const ofEdition = flavour === 'pdfeditor' ? 'flintpage' : /^glimmora(-|$)/.test(flavour) ? 'glimmora' : 'zorvex'
  return hostRegistry.brandDomains.get(location.hostname) ?? ofEdition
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
