/*
 * Draws one clip of the timeline as a block, placed and sized by its times, with pictures, a wave
 * or words inside according to its kind. It changes nothing itself: presses go out through onGrip
 * with the part that was held, and Enter goes out through onChoose. Pictures and waves are drawn
 * just for the part in view, which the parent passes as from and to.
 */
import { memo, type PointerEvent } from 'react'
import { type FilmMedia, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { ClipWave, VideoFilmstrip } from './ClipPictures'

/**
 * Times of a clip are in milliseconds and perSecond is in pixels: at 50 a clip that starts at 2000
 * and lasts 3000 stands 100 px from the left and is 150 px wide.
 */
type Props = {
  clip: VideoClip
  media?: FilmMedia
  perSecond: number
  /** The part in view, in pixels from the start of the clip. */
  from: number
  /**
   * The end of the part in view, counted from the clip's start like from.
   */
  to: number
  isChosen: boolean
  /**
   * Replaces pictures, wave and words with a notice that the clip can't be played.
   */
  hasFailed: boolean
  onChoose: (id: string) => void
  /**
   * 'start' and 'end' come from the narrow handles at the edges, 'middle' from the block itself.
   */
  onGrip: (event: PointerEvent<HTMLElement>, clip: VideoClip, grip: 'middle' | 'start' | 'end') => void
}

/**
 * Handles are transparent until the clip is hovered or chosen; aria-pressed on the block drives
 * the latter, so it has to stay there.
 */
const grip =
  'absolute inset-y-0 z-sticky w-2 cursor-ew-resize touch-none bg-primary opacity-0 group-hover/clip:opacity-60 group-aria-pressed/clip:opacity-100'

/** A clip on its track. */
export const ClipBlock = memo(function ClipBlock({ clip, media, perSecond, from, to, ...props }: Props) {
  const { isChosen, hasFailed, onGrip, onChoose } = props
  const { t } = useTranslation('videos')
  const { isReadOnly } = useFilmEditor()
  const part = { from, to }
  const kind = mediaKindOf(clip)
  const isText = kind === 'text' || kind === 'shape'
  const hasPicture = kind === 'video' || kind === 'image'
  // A text or shape whose text is empty shows its name, which also keeps the label for screen
  // readers filled.
  const words = isText ? clip.text || clip.name : clip.name
  return (
    <div
      data-clip={clip.id}
      // A button of its own kind can't hold the grips.
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
      role="button"
      tabIndex={0}
      aria-pressed={isChosen}
      aria-label={words}
      onPointerDown={(event) => onGrip(event, clip, 'middle')}
      onKeyDown={({ key }) => key === 'Enter' && onChoose(clip.id)}
      className={classes(
        'group/clip absolute inset-y-0.5 touch-pan-x overflow-hidden rounded-sm border text-xs select-none data-moving:z-dock data-moving:opacity-80 data-moving:shadow-lg',
        isText ? 'bg-card' : 'bg-muted',
        isChosen && 'z-sticky touch-none border-primary ring-1 ring-primary',
      )}
      style={{ left: (clip.startTime * perSecond) / 1000, width: (clip.duration * perSecond) / 1000 }}
    >
      {hasPicture && !hasFailed && <VideoFilmstrip {...{ clip, media, perSecond, part }} />}
      {kind === 'video' && !clip.muted && !hasFailed && (
        <ClipWave {...{ clip, perSecond, part }} className="bottom-0 h-4.5" />
      )}
      {clip.type === 'audio' && !hasFailed && <ClipWave {...{ clip, perSecond, part }} className="inset-y-0 h-full" />}
      {hasFailed ? (
        <span className="absolute inset-0 flex items-center truncate bg-[repeating-linear-gradient(45deg,transparent_0_6px,hsl(var(--border))_6px_8px)] px-2.5">
          <span className="truncate rounded-xs bg-card px-1">{t('cantPlay', 'Can’t be played here')}</span>
        </span>
      ) : (
        isText && <span className="absolute inset-0 truncate px-2.5 leading-6">{words}</span>
      )}
      {clip.isSlot && !isReadOnly && (
        <span className="absolute start-2.5 bottom-1.5 max-w-[calc(100%-1.25rem)] truncate rounded-xs bg-card px-1 text-2xs">
          {t('slot', 'Drop your own here')}
        </span>
      )}
      <span className={classes(grip, 'start-0')} onPointerDown={(event) => onGrip(event, clip, 'start')} />
      <span className={classes(grip, 'end-0')} onPointerDown={(event) => onGrip(event, clip, 'end')} />
    </div>
  )
})
