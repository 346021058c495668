import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { deviceFilmsQuery, forgetFilm, keepFilm, type FilmKind } from './deviceFilms'
import { filmBucket, getContentSignedUrl } from './mediaStorage'

/** The film of a post: what this browser holds, which is newer, else what is stored. */
export function useFilm(post: ContentSuggestion) {
  const queryClient = useQueryClient()
  const [userId, workspaceId] = [useUserId(), useWorkspaceId()]
  const device = useQuery(deviceFilmsQuery(post.id))
  const film = device.data?.film ?? undefined
  const path = !device.isPending && !film ? post.cloud_video_url : null
  const poster = post.cloud_thumbnail_url
  const { getUrl, loading } = useBatchSignedUrls(path ? [path, ...(poster ? [poster] : [])] : [], filmBucket)
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['glinto-device-films', post.id] })
  return {
    /** As far as it lies in this browser. */
    film,
    src: (path && getUrl(path)) ?? undefined,
    poster: (poster && getUrl(poster)) ?? undefined,
    isPending: device.isPending || loading,
    hasFilm: film !== undefined || post.cloud_video_url !== null,
    hasTake: Boolean(device.data?.take),
    before: device.data?.before ?? undefined,
    async read(): Promise<Blob | undefined> {
      if (film) return film
      const address = path && (await getContentSignedUrl(path))
      if (!address) return undefined
      const answer = await fetch(address)
      if (!answer.ok) throw new Error('The film could not be read')
      return answer.blob()
    },
    async keep(content: Blob, kind: FilmKind = 'film') {
      await keepFilm({ postId: post.id, headline: post.headline, userId, workspaceId, kind }, content)
      await refresh()
    },
    async forget(kind: FilmKind) {
      await forgetFilm(post.id, kind)
      await refresh()
    },
  }
}
export type PostFilm = ReturnType<typeof useFilm>
