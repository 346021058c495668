import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { filmFrameAddress, filmIdOf } from '~/shared/builder/films'

export type HeroMediaSource =
  | { type: 'embed'; provider: 'youtube' | 'vimeo'; src: string }
  | { type: 'file'; src: string }

const idLength = 11
const withQuery = (address: string, query: Record<string, string>) =>
  `${address}?${new URLSearchParams(query).toString()}`

/** What plays at an address that somebody pasted. In the background it plays by itself, again and again, without sound. */
export function parseHeroMediaSource(address: string, isBackground: boolean): HeroMediaSource | undefined {
  const src = address.trim()
  if (!src) return undefined
  const known = filmIdOf(src)
  const id = known?.slice(0, idLength)
  if (id?.length === idLength) {
    const query = {
      controls: '0',
      modestbranding: '1',
      playsinline: '1',
      rel: '0',
      enablejsapi: '1',
      ...(typeof location !== 'undefined' && { origin: location.origin }),
      ...(isBackground && { autoplay: '1', mute: '1', loop: '1', playlist: id }),
    }
    return { type: 'embed', provider: 'youtube', src: withQuery(filmFrameAddress(id), query) }
  }
  const frame = known ? undefined : frameOfFilm(src)
  if (!frame) return { type: 'file', src }
  const query = { controls: '0', ...(isBackground && { autoplay: '1', muted: '1', loop: '1', background: '1' }) }
  return { type: 'embed', provider: 'vimeo', src: withQuery(frame, query) }
}
