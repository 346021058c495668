import { buildSettings } from '~/packages/core/buildSettings'
import { hostRegistry } from '~/packages/core/hosts/hostRegistry'
import { localText, readJson } from '~/packages/db/textStore'
import { getBrandConfig } from './brandConfig'

/** The brand of this address, else of this edition. */
export function pageBrand(): string {
  const { flavour } = buildSettings
  const ofEdition = flavour === 'pdfeditor' ? 'flintpage' : /^glimmora(-|$)/.test(flavour) ? 'glimmora' : 'zorvex'
  return hostRegistry.brandDomains.get(location.hostname) ?? ofEdition
}

/** The brand of the workspace that was open last, else of the page. */
export function currentBrand(): string {
  const { brand_slug } = readJson<{ brand_slug?: unknown }>(localText.get('cached_current_workspace')) ?? {}
  return (typeof brand_slug === 'string' && brand_slug.trim()) || pageBrand()
}

/** What the browser's tab calls the product. */
export const resolveBrandName = (): string => getBrandConfig(currentBrand()).name

type Origin = { brand_slug?: string | null; migrated_from_glimmora?: unknown; branding?: { brand_name?: unknown } }

/** Whether a workspace came over from the sister brand, or from its brand for PDF files. */
export function isGlimmoraMigratedWorkspace(workspace: Origin | null | undefined): boolean {
  const { migrated_from_glimmora: origin, brand_slug, branding } = workspace ?? {}
  if (origin !== undefined && origin !== null && ![false, 'false', ''].includes(origin as string | boolean)) return true
  if (['glimmora', 'flintpage'].includes(brand_slug?.toLowerCase() ?? '')) return true
  const name = typeof branding?.brand_name === 'string' ? branding.brand_name.toLowerCase() : ''
  return name.includes('glimmora') || name === 'pdf editor'
}
