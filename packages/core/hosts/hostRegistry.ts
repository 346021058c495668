import { backendClient } from '~/packages/db/backendClient'
import { platformDomain } from '~/packages/db/backendSettings'

/** The hosts that belong to the platform: its own domain, and those of the brands that live on it. */
export type HostRegistry = {
  platformDomain: string
  /** From a brand's domain to its slug. */
  brandDomains: Map<string, string>
}

export const hostRegistry: HostRegistry = { platformDomain, brandDomains: new Map() }

export const isHostUnder = (host: string, domain: string): boolean =>
  domain !== '' && (host === domain || host.endsWith(`.${domain}`))

/** On this machine: there are no hosts for single workspaces. */
export const isLocalHost = (host: string): boolean => ['', 'localhost', '127.0.0.1', '[::1]'].includes(host)

let loading: Promise<void> | undefined

/** Adds the brands that operators registered, once a page. Without them the platform's own domain still counts. */
export function bootstrapBrandRegistry(): Promise<void> {
  return (loading ??= addRegisteredBrands())
}

/** Has the next one who needs the brands ask for them anew. */
export function forgetBrandRegistry(): void {
  loading = undefined
}

async function addRegisteredBrands(): Promise<void> {
  const brands = backendClient.from('brand_registry').select('slug, primary_domain').eq('is_active', true)
  const { data, error } = await brands
  if (error && error.code !== '42P01') {
    console.warn('[bootstrapBrandRegistry] failed to load brand_registry; falling back to seeded brands.', error)
  }
  for (const { slug, primary_domain } of data ?? []) {
    if (slug && primary_domain) hostRegistry.brandDomains.set(primary_domain, slug)
  }
}
