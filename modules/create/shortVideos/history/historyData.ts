import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { forgetFilmsOf, isDeviceFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { requireChanged } from '~/shared/records/requireChanged'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import type { HistoryPost } from './history'

const columns =
  'id, headline, caption, hashtags, content_type, status, cloud_video_url, cloud_thumbnail_url, updated_at, picture:picture_data->slides->0->>picture, captioned:caption_data->words->0'

/** Everything that somebody made or was offered, without what they skipped. It also opens without a connection. */
export const historyQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-posts', 'history', userId],
    queryFn: ({ queryKey, signal }): Promise<HistoryPost[]> => {
      const posts = fetchAllRows(() =>
        backendClient
          .from('glinto_content_suggestions')
          .select(columns)
          .eq('user_id', userId)
          .neq('status', 'skipped')
          .order('updated_at', { ascending: false })
          .order('id')
          .abortSignal(signal),
      )
      return keepForOffline(`short-posts:${userId}`, queryKey, posts)
    },
    enabled: userId !== '',
  })

/** The posts of which this browser holds a film. */
export const filmedHereQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-device-films', 'all', userId],
    queryFn: async () => {
      const kept = await keptRecordings.list<object>().catch(() => [])
      return kept.flatMap(({ about }) =>
        isDeviceFilm(about) && about.kind === 'film' && about.userId === userId ? [about.postId] : [],
      )
    },
    networkMode: 'always',
    // A film may have been recorded since.
    staleTime: 0,
  })

/** An address has only so much room. */
const atOnce = 100

/** Removes posts for good. Their films and pictures follow. */
export async function removePosts(ids: string[]): Promise<void> {
  for (let at = 0; at < ids.length; at += atOnce) {
    const posts = backendClient
      .from('glinto_content_suggestions')
      .delete()
      .in('id', ids.slice(at, at + atOnce))
    // oxlint-disable-next-line no-await-in-loop -- a failure leaves the others where they are
    requireChanged((await posts.select('id').throwOnError()).data)
  }
  await Promise.all(ids.map(forgetFilmsOf)).catch((error: unknown) => console.warn('[history]', error))
}
