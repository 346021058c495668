import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import type { VideoProject } from '~/modules/videos/model/film'
import type { Observable } from '~/shared/editor/observable'
import { duckingGains } from './duckingGains'

const pause = 250

/** Works out anew how loud music may be, whenever something else is heard. */
export function followDucking(
  content: Observable<VideoProject>,
  files: Pick<MediaFiles, 'sourceOf'>,
  gains: Observable<Float32Array | undefined>,
): () => void {
  let heard: VideoProject['tracks'] | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const work = async () => {
    const film = content.get()
    const next = await duckingGains(film, files).catch(() => undefined)
    if (content.get().tracks === film.tracks) gains.set(next)
  }
  const follow = () => {
    const { tracks } = content.get()
    if (tracks === heard) return
    heard = tracks
    clearTimeout(timer)
    timer = setTimeout(() => void work(), pause)
  }
  follow()
  const stop = content.subscribe(follow)
  return () => {
    clearTimeout(timer)
    stop()
  }
}
