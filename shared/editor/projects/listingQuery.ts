import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** By what a listing site names a house or flat. */
export type ListingTerms = { search_key: string; search_term: string }

export const listingQuery = ({ search_key, search_term }: ListingTerms) =>
  queryOptions({
    queryKey: ['redfin', 'listing', search_key, search_term],
    queryFn: () => callFunction('property-listing', { search_key, search_term }),
    staleTime: 10 * 60_000,
    retry: false,
  })
