import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { signedUrlsOf } from './signedUrls'

const day = 24 * 3600_000
const untilNextTry = 20_000

/** Addresses for the files on screen, asked for together. Those known stay while new ones arrive. */
export function useBatchSignedUrls(storageKeys: string[], bucket = 'assets', designId?: string) {
  const { data, isPending } = useQuery({
    queryKey: ['signed-urls', bucket, storageKeys, designId],
    queryFn: () => signedUrlsOf(storageKeys, bucket, designId),
    enabled: storageKeys.length > 0,
    // Without a connection it gives what this browser holds.
    networkMode: 'always',
    placeholderData: keepPreviousData,
    // Pictures that could not be had are asked for again, or they would be missing all day.
    staleTime: (query) => (query.state.data?.problem ? 0 : day),
    refetchInterval: (query) => (query.state.data?.problem ? untilNextTry : false),
  })
  const urls = data?.urls ?? {}
  return {
    urls,
    loading: isPending && storageKeys.length > 0,
    error: data?.problem ?? null,
    getUrl: (key: string) => urls[key] ?? null,
  }
}
