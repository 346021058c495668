import { queryOptions } from '@tanstack/react-query'
import { isLost } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { forgetThumbnail } from './thumbnailStore'

/**
 * A film of a post that lies in this browser: a take that nobody has kept yet, the film, how it was before it was made smaller, or
 * how it is without the captions that the film shows.
 */
export type FilmKind = 'take' | 'film' | 'before' | 'plain'
export type DeviceFilm = { postId: string; kind: FilmKind; userId: string; workspaceId: string; headline: string }

export const filmId = (postId: string, kind: FilmKind = 'film') => `${postId}/${kind}`
export const isDeviceFilm = (about: object): about is DeviceFilm => 'postId' in about

/** A film is kept whatever becomes of its picture. */
const forgetPicture = (postId: string) =>
  forgetThumbnail(postId).catch((error: unknown) => console.warn('[thumbnail-cache]', error))

/** Puts a whole film in the place of what lay there. */
export async function keepFilm(about: DeviceFilm, film: Blob): Promise<Blob> {
  const id = filmId(about.postId, about.kind)
  // The row comes last: without its bytes it would promise a film.
  const kept = await keptRecordings.addPiece(id, 0, film)
  await keptRecordings.write(id, about)
  if (about.kind === 'film') await forgetPicture(about.postId)
  return kept
}

export const forgetFilm = (postId: string, kind: FilmKind) => keptRecordings.forget(filmId(postId, kind))

/** With a post all goes that this browser holds of it. */
export async function forgetFilmsOf(postId: string): Promise<void> {
  await Promise.all((['take', 'film', 'before', 'plain'] as const).map((kind) => forgetFilm(postId, kind)))
  // Last, as a list in view would take it anew from a film that is still here.
  await forgetPicture(postId)
}

/** What this browser holds of a post. */
export const deviceFilmsQuery = (postId: string) =>
  queryOptions({
    queryKey: ['glinto-device-films', postId],
    queryFn: async () => {
      const read = (kind: FilmKind) => keptRecordings.read(filmId(postId, kind)).then((film) => film ?? null)
      const [take, film, before, plain] = await Promise.all([
        // Another page may be filming it right now.
        isLost(filmId(postId, 'take')).then((isOver) => (isOver ? read('take') : null)),
        read('film'),
        read('before'),
        read('plain'),
      ])
      return { take, film, before, plain }
    },
    networkMode: 'always',
    gcTime: 0,
    retry: false,
  })
