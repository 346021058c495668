import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { listingQuery } from '~/shared/editor/projects/listingQuery'

/** The house or flat that the address of the page names. */
export function useListingFromUrl(isEnabled: boolean) {
  const [search] = useSearchParams()
  const [searchKey, searchTerm] = [search.get('search_key') ?? '', search.get('search_term') ?? '']
  const isAsked = isEnabled && searchKey !== '' && searchTerm !== ''
  const query = useQuery({ ...listingQuery({ search_key: searchKey, search_term: searchTerm }), enabled: isAsked })
  return {
    listing: query.data?.listing ?? null,
    isLoading: isAsked && query.isPending,
    /** Also where there is none by that name, or no service to ask. */
    isError: isAsked && (query.isError || query.data?.listing === null),
    searchKey,
    searchTerm,
  }
}
