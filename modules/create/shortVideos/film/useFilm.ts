import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { postQuery } from '~/modules/create/shortVideos/postsData'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { deviceFilmsQuery, filmId, forgetFilm, keepFilm, type FilmKind } from './deviceFilms'
import { filmBucket, getContentSignedUrl } from './mediaStorage'
import { plainVideoOf } from './plainVideo'

async function readStored(path: string | null | undefined): Promise<Blob | undefined> {
  const address = path && (await getContentSignedUrl(path))
  if (!address) return undefined
  const answer = await fetch(address)
  if (!answer.ok) throw new Error('The film could not be read')
  return answer.blob()
}

/** The film of a post: what this browser holds, which is newer, else what is stored. */
export function useFilm(post: ContentSuggestion) {
  const queryClient = useQueryClient()
  const [userId, workspaceId] = [useUserId(), useWorkspaceId()]
  const device = useQuery(deviceFilmsQuery(post.id))
  const film = device.data?.film ?? undefined
  const path = !device.isPending && !film ? post.cloud_video_url : null
  const plain = device.data?.plain ?? undefined
  const storedPlain = path && plainVideoOf(post.caption_data)
  const poster = post.cloud_thumbnail_url
  const { getUrl, loading } = useBatchSignedUrls(path ? [path, ...(poster ? [poster] : [])] : [], filmBucket)
  const about = { postId: post.id, headline: post.headline, userId, workspaceId }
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
    /** Whether captions are part of its picture. The one without them then lies beside it. */
    showsCaptions: Boolean(film ? plain : storedPlain),
    read: async () => film ?? readStored(path),
    /** As it is without captions: what changes the film begins there, and they are burned in anew. */
    readPlain: async () => (film ? (plain ?? film) : readStored(storedPlain || path)),
    async keep(content: Blob, kind: FilmKind = 'film') {
      await keepFilm({ ...about, kind }, content)
      if (kind === 'film') await forgetFilm(post.id, 'plain')
      await refresh()
    },
    /** Keeps a film with captions, and beside it the one without them. */
    async keepBurnt(burnt: Blob, without: Blob) {
      await keepFilm({ ...about, kind: 'plain' }, without)
      await keepFilm({ ...about, kind: 'film' }, burnt)
      await refresh()
    },
    /** The same film in another form. Where a clean one is stored beside it, both stay there as they are. */
    async rewrite(content: Blob) {
      // Asked for now: captions may just have been burned in, and both films stored while this one was written.
      if (!(await keptRecordings.has(filmId(post.id)))) {
        const now = { ...postQuery(post.id), staleTime: 0, networkMode: 'always' as const }
        const stored = await queryClient.fetchQuery(now).catch(() => undefined)
        if (!stored || plainVideoOf(stored.caption_data)) return
      }
      await keepFilm({ ...about, kind: 'film' }, content)
      await refresh()
    },
    async forget(kind: FilmKind) {
      await forgetFilm(post.id, kind)
      await refresh()
    },
  }
}
export type PostFilm = ReturnType<typeof useFilm>
