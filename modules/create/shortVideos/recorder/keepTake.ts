import { forgetFilm, keepFilm, type DeviceFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { writeFilm } from '~/modules/create/shortVideos/film/writeFilm'

/**
 * Makes a take the film of its post: upright, and with its length, which browsers leave out while they record. Where that fails it
 * stays as it was recorded.
 */
export async function keepTake(about: DeviceFilm, take: Blob, onProgress?: (part: number) => void): Promise<void> {
  const film = await writeFilm(take, { isUpright: true, onProgress }).then(
    ({ blob, audioLost }) => (audioLost ? take : blob),
    (error: unknown) => {
      console.warn('[recorder] kept as it was recorded:', error)
      return take
    },
  )
  await keepFilm({ ...about, kind: 'film' }, film)
  await Promise.all([
    forgetFilm(about.postId, 'take'),
    forgetFilm(about.postId, 'before'),
    forgetFilm(about.postId, 'plain'),
  ])
}
