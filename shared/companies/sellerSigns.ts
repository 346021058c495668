import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { jsonText } from '~/packages/db/jsonObject'
import type { WorkspaceBranding } from '~/shared/documents/brandStyle'
import { type BrandedEntity, resolveBrandingSource } from '~/shared/documents/brandingSource'
import { logoAddress } from './companies'

type Seller = BrandedEntity & { is_primary: boolean | null; entity_name: string }

/** By what customers know whose page it is: another company than the first one has its own name, logo and color, as on its papers. */
export function sellerSigns<Signs extends WorkspaceSigns & { name: string }>(
  workspace: Signs,
  seller: Seller | null,
): Signs {
  if (!seller || seller.is_primary) return workspace
  const own = { ...seller, logo_url: logoAddress(seller.logo_url ?? null) }
  const branding: WorkspaceBranding = resolveBrandingSource(own, {}).branding
  const logo = jsonText(branding.logo_url)
  return {
    ...workspace,
    name: seller.entity_name,
    color: jsonText(branding.primary_color) || workspace.color,
    ...(logo && { brand_logo_url: logo, dark_logo_url: null }),
  }
}
