import { mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { useMediaFrames } from './useMediaLooks'

/** A single picture of a film, at a time of its source in ms. */
export function FilmstripFrame({ clip, offset, height }: { clip: VideoClip; offset: number; height: number }) {
  const frames = useMediaFrames(clip.storageKey, mediaKindOf(clip) === 'video')
  const frame = frames?.findLast(({ time }) => time <= offset) ?? frames?.[0]
  return (
    <span
      aria-hidden
      className="shrink-0 rounded-xs bg-muted bg-cover bg-center"
      style={{ height, width: Math.round((height * 16) / 9), backgroundImage: frame && `url("${frame.address}")` }}
    />
  )
}
