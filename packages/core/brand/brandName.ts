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
