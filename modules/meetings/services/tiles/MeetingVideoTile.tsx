import { Hand, MicOff } from 'lucide-react'
import { memo, useCallback, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Peer } from '~/modules/meetings/services/call/callState'
import { classes } from '~/shared/ui/classes'
import { CameraBackdrop } from './CameraBackdrop'
import { VideoTrackView } from './VideoTrackView'

type Props = {
  participant: Peer
  color: string | null
  isSpeaking?: boolean
  isSelf?: boolean
  /** One's own picture in the corner of another. */
  isPip?: boolean
  /** One of many small ones. */
  isSmall?: boolean
  face?: string | null
}

/** One person: their camera, or the colours of the brand without one. */
export const MeetingVideoTile = memo(function MeetingVideoTile({
  participant,
  color,
  isSpeaking,
  isSelf,
  isPip,
  isSmall = isPip,
  face,
}: Props) {
  const { t } = useTranslation('meeting')
  const { name, video, isMuted, isHandRaised } = participant
  const [dead, setDead] = useState<MediaStreamTrack>()
  const markDead = useCallback(() => setDead(video), [video])
  return (
    <div
      className={classes(
        'relative isolate min-h-0 min-w-0 overflow-hidden rounded-lg bg-card',
        isPip ? 'h-[90px] w-[120px] shadow-md md:h-[105px] md:w-[140px]' : 'size-full',
      )}
    >
      <CameraBackdrop name={name || '?'} color={color} isSmall={isSmall} face={face} />
      {video && video !== dead && <VideoTrackView track={video} isMirrored={isSelf} onDead={markDead} />}
      {isHandRaised && (
        <span
          title={t('handRaised', 'Hand raised')}
          className="absolute end-2 top-2 flex size-8 items-center justify-center rounded-full bg-amber text-frame"
        >
          <Hand size={18} aria-label={t('handRaised', 'Hand raised')} />
        </span>
      )}
      <span
        className={classes(
          'absolute flex max-w-[calc(100%-1rem)] items-center gap-1.5 rounded-sm bg-frame/80 font-medium text-frame-foreground',
          isPip ? 'start-1.5 bottom-1.5 h-5 px-1.5 text-2xs' : 'start-2 bottom-2 h-6 px-2 text-xs',
        )}
      >
        {isMuted && <MicOff size={14} className="shrink-0 text-red-text" aria-label={t('muted', 'Muted')} />}
        <span className="truncate">{isSelf ? t('you', 'You') : name}</span>
      </span>
      {isSpeaking && (
        <span
          title={t('speaking', 'Speaking')}
          className="pointer-events-none absolute inset-0 rounded-lg ring-2 ring-green ring-inset"
        />
      )}
    </div>
  )
})
