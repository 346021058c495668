/*
 * Shows one still picture for a clip. The poster of its media goes first; without one, a frame
 * near the beginning of the used part is taken, and a plain background remains if there is
 * neither.
 */
import { mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { useMediaFrames } from './useMediaLooks'

/** What a clip looks like, to tell it from others in a list. It fills the place that it is given. */
export function ClipThumbnail({ clip, selected = false }: { clip: VideoClip; selected?: boolean }) {
  const { content } = useFilmEditor()
  const { storageKey, trimStart, originalDuration = clip.duration } = clip
  const poster = usePart(content, ({ media }) => media?.find((one) => one.storageKey === storageKey)?.poster)
  // Frames are asked for just when a video has no poster.
  const frames = useMediaFrames(storageKey, mediaKindOf(clip) === 'video' && !poster)
  // Half a second into the used part, but no later than a tenth of the source: an untrimmed source
  // of 3000 ms gives 300, not 500.
  const wanted = Math.min(trimStart + 500, originalDuration * 0.1)
  const picture = poster ?? (frames?.findLast(({ time }) => time <= wanted) ?? frames?.[0])?.address
  return (
    <span aria-hidden className="block size-full overflow-hidden rounded-xs bg-muted">
      {picture && <img src={picture} alt="" className={classes('size-full object-cover', selected && 'scale-105')} />}
    </span>
  )
}
