import { useSearchParams } from 'react-router'
import { pageBrand } from '~/packages/core/brand/brandName'
import { useBrandConfig } from '~/packages/core/brand/useBrandConfig'

/** The brand whose people are let in here: the one that the address names, else that of the page. */
export function useSignInBrand() {
  const [query] = useSearchParams()
  const slug = (query.get('brand') ?? pageBrand()).trim().toLowerCase()
  // Nothing has to be read about the product itself.
  return useBrandConfig(slug === 'zorvex' ? undefined : slug)
}
