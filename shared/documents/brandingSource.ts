import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { WorkspaceBranding } from './brandStyle'

export type BrandedEntity = { brand_kit_id?: string | null; logo_url?: string | null; metadata?: Json }

/** Whose look a document carries: that of the brand kit of a legal entity, or that of the workspace. */
export function resolveBrandingSource(entity: BrandedEntity | null, workspace: WorkspaceBranding) {
  const metadata = jsonObject(entity?.metadata)
  const brandKitId = entity?.brand_kit_id ?? null
  const logoOf = (...urls: (Json | undefined)[]) =>
    urls.find((url): url is string => typeof url === 'string' && url.trim() !== '')?.trim() ?? null
  if (brandKitId && metadata.brand_branding) {
    const kit = jsonObject(metadata.brand_branding)
    const { fonts: _, ...others } = workspace
    const name = metadata.brand_kit_name
    const branding = { ...others, ...kit, logo_url: logoOf(kit.logo_url, entity?.logo_url, workspace.logo_url) }
    return { branding, brandKitId, brandKitName: typeof name === 'string' ? name : undefined, source: 'kit' as const }
  }
  const branding = { ...workspace, logo_url: logoOf(entity?.logo_url, workspace.logo_url) }
  return { branding, brandKitId, brandKitName: undefined, source: 'workspace' as const }
}
