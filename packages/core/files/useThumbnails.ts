import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { getCachedThumbnails } from './thumbnailCache'
import { useBatchSignedUrls } from './useBatchSignedUrls'

/** Addresses of small pictures: what this browser has kept, and one request for all others. */
export function useThumbnails(storageKeys: string[]): Record<string, string> {
  const { data: kept } = useQuery({
    queryKey: ['kept-thumbnails', storageKeys],
    queryFn: () => getCachedThumbnails(storageKeys),
    enabled: storageKeys.length > 0,
    placeholderData: keepPreviousData,
    staleTime: Infinity,
    gcTime: 60_000,
    networkMode: 'always',
  })
  const { urls } = useBatchSignedUrls(kept ? storageKeys.filter((key) => !kept[key]) : [])
  return { ...urls, ...kept }
}
