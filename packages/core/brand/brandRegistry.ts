import { queryOptions } from '@tanstack/react-query'
import { hostRegistry } from '~/packages/core/hosts/hostRegistry'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type BrandRow = Database['public']['Tables']['brand_registry']['Row']

let loading: Promise<BrandRow[]> | undefined

/** The brands that operators registered, read once a page. Without them the built-in ones still count. */
export function bootstrapBrandRegistry(): Promise<BrandRow[]> {
  return (loading ??= readBrands())
}

/** Has the next one who needs the brands ask for them anew. */
export function forgetBrandRegistry(): void {
  loading = undefined
}

async function readBrands(): Promise<BrandRow[]> {
  const { data, error } = await backendClient.from('brand_registry').select().eq('is_active', true)
  if (error && error.code !== '42P01') {
    console.warn('[bootstrapBrandRegistry] failed to load brand_registry; falling back to seeded brands.', error)
  }
  for (const { slug, primary_domain } of data ?? [])
    if (primary_domain) hostRegistry.brandDomains.set(primary_domain, slug)
  return data ?? []
}

export const brandRegistryQuery = queryOptions({
  queryKey: ['brand-registry'],
  queryFn: bootstrapBrandRegistry,
  staleTime: Infinity,
})
