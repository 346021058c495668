import { memo, type PointerEvent } from 'react'
import type { FilmMedia, VideoClip } from '~/modules/videos/model/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  clip: VideoClip
  media?: FilmMedia
  perSecond: number
  isChosen: boolean
  hasFailed: boolean
  onGrip: (event: PointerEvent<HTMLElement>, clip: VideoClip, grip: 'middle' | 'start' | 'end') => void
}

const grip =
  'absolute inset-y-0 z-sticky w-2 cursor-ew-resize touch-none bg-primary opacity-0 group-hover/clip:opacity-60 group-aria-pressed/clip:opacity-100'

function Picture({ media, clip, perSecond }: Pick<Props, 'media' | 'clip' | 'perSecond'>) {
  const hasSound = clip.type === 'video'
  return (
    <span
      className={classes('absolute inset-x-0 top-0 bg-muted bg-repeat-x', hasSound ? 'h-2/3' : 'h-full')}
      style={{
        backgroundImage: media?.poster && `url("${media.poster}")`,
        backgroundSize: 'auto 100%',
        backgroundPositionX: `${(-clip.trimStart * perSecond) / 1000}px`,
      }}
    />
  )
}

/** A clip on its track. */
export const ClipBlock = memo(function ClipBlock({ clip, media, perSecond, isChosen, hasFailed, onGrip }: Props) {
  const { t } = useTranslation('videos')
  const isText = clip.type === 'text'
  const hasPicture = clip.type === 'video' || clip.type === 'image'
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
      className={classes(
        'group/clip absolute inset-y-0.5 touch-pan-x overflow-hidden rounded-sm border text-xs select-none data-moving:z-dock data-moving:opacity-80 data-moving:shadow-lg',
        isText ? 'bg-card' : 'bg-muted',
        isChosen && 'z-sticky touch-none border-primary ring-1 ring-primary',
      )}
      style={{ left: (clip.startTime * perSecond) / 1000, width: (clip.duration * perSecond) / 1000 }}
    >
      {hasPicture && !hasFailed && <Picture media={media} clip={clip} perSecond={perSecond} />}
      {hasFailed ? (
        <span className="absolute inset-0 flex items-center truncate bg-[repeating-linear-gradient(45deg,transparent_0_6px,hsl(var(--border))_6px_8px)] px-2.5">
          <span className="truncate rounded-xs bg-card px-1">{t('cantPlay', 'Can’t be played here')}</span>
        </span>
      ) : (
        !hasPicture && <span className="absolute inset-0 truncate px-2.5 leading-6">{words}</span>
      )}
      <span className={classes(grip, 'start-0')} onPointerDown={(event) => onGrip(event, clip, 'start')} />
      <span className={classes(grip, 'end-0')} onPointerDown={(event) => onGrip(event, clip, 'end')} />
    </div>
  )
})
