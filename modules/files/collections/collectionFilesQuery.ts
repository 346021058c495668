/*
 * Describes the infinite query for a collection's files, which calls a database function for up to
 * 100 at a time and works out the next offset from the pages loaded so far.
 */
import { infiniteQueryOptions } from '@tanstack/react-query'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { backendClient } from '~/packages/db/backendClient'

const pageSize = 100

/** The files of a collection, page after page, the last ones added first. */
export const collectionFilesQuery = (id: string) =>
  infiniteQueryOptions({
    queryKey: ['collection-files', id],
    queryFn: async ({ signal, pageParam }): Promise<LibraryFile[]> => {
      const { data } = await backendClient
        .rpc('get_collection_assets', { p_collection_id: id, p_limit: pageSize, p_offset: pageParam })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    initialPageParam: 0,
    // A page that isn't full ends the list: after two full ones the next offset is 2 × 100 = 200,
    // after a last one of 37 there is none.
    getNextPageParam: (last, pages) => (last.length < pageSize ? undefined : pages.length * pageSize),
    // Deleted files are dropped here and not in queryFn, because the line above needs the lengths
    // as they were sent: 99 left of 100 would end the loading early.
    select: ({ pages }) => pages.flat().filter((file) => file.state !== 'deleted'),
  })
