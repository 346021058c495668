import { useQuery } from '@tanstack/react-query'
import { getBrandConfig, mergeBrandRow } from './brandConfig'
import { brandRegistryQuery } from './brandRegistry'

/** How a brand presents itself, as soon as it is known with what operators say of it. */
export function useBrandConfig(slug?: string | null) {
  const { data = [], isPending } = useQuery({ ...brandRegistryQuery, enabled: Boolean(slug) })
  const row = slug ? data.find((brand) => brand.slug === slug) : undefined
  return {
    config: mergeBrandRow(getBrandConfig(slug), row),
    row,
    isLoading: Boolean(slug) && isPending,
    hasDbRow: row !== undefined,
  }
}
