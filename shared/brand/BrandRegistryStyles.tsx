import { useQuery } from '@tanstack/react-query'
import { useLayoutEffect } from 'react'
import { brandRegistryQuery } from '~/packages/core/brand/brandRegistry'
import { brandClassOf, brandRegistryRules } from './brandRules'

/** The colours of all registered brands, each under its class. The page wears one of them. */
export function BrandRegistryStyles({ worn }: { worn: string }) {
  const { data = [] } = useQuery(brandRegistryQuery)
  const row = data.find(({ slug }) => slug === worn)
  const name = row && brandClassOf(row)
  useLayoutEffect(() => {
    if (!name) return undefined
    const { classList } = document.documentElement
    classList.add(name)
    return () => classList.remove(name)
  }, [name])
  const rules = brandRegistryRules(data)
  return rules && <style data-source="brand-registry">{rules}</style>
}
