import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { resolveStorageKeys } from './signedUrls'

/** Addresses for the files on screen, asked for together. Those known stay while new ones arrive. */
export function useBatchSignedUrls(storageKeys: string[], bucket = 'assets', designId?: string) {
  const { data, isPending, error } = useQuery({
    queryKey: ['signed-urls', bucket, storageKeys, designId],
    queryFn: () => resolveStorageKeys(storageKeys, bucket, designId),
    enabled: storageKeys.length > 0,
    placeholderData: keepPreviousData,
    staleTime: 24 * 3600_000,
  })
  const urls = data ?? {}
  return { urls, loading: isPending && storageKeys.length > 0, error, getUrl: (key: string) => urls[key] ?? null }
}
