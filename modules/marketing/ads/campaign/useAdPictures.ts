/*
 * Loads the asset rows of the wanted files in one query, then asks for thumbnails by the keys
 * found in them, so addresses arrive in two steps.
 */
import { useQuery } from '@tanstack/react-query'
import { storedFile } from '~/modules/files/services/libraryFile'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The pictures of ads, by the ids of their files. */
export function useAdPictures(ids: (string | null)[]): Record<string, string | undefined> {
  // Repeated ids and ads without a picture drop out, and sorting gives one cache key whatever the
  // order: ['b', null, 'a', 'b'] becomes ['a', 'b'].
  const wanted = [...new Set(ids.filter((id) => id !== null))].toSorted()
  const { data = [] } = useQuery({
    ...backendQuery(['ad-pictures', ...wanted], () =>
      backendClient.from('assets').select('id, metadata').in('id', wanted),
    ),
    enabled: wanted.length > 0,
  })
  const files = data.map((file) => ({ id: file.id, key: storedFile(file).thumbKey }))
  const urls = useThumbnails(files.flatMap(({ key }) => key ?? []))
  return Object.fromEntries(files.map(({ id, key }) => [id, key && urls[key]]))
}
