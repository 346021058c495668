import { useEffect, useRef } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = {
  track: MediaStreamTrack
  isMirrored?: boolean
  isWhole?: boolean
  onShape?: (shape: number) => void
  onDead?: () => void
}

/** Plays one camera or one screen. The sound comes by itself. */
export function VideoTrackView({ track, isMirrored, isWhole, onShape, onDead }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    const element = video.current
    if (!element) return undefined
    element.srcObject = new MediaStream([track])
    element.play().catch(() => undefined)
    return () => {
      element.srcObject = null
    }
  }, [track])
  useEffect(() => {
    if (!onDead) return undefined
    track.addEventListener('ended', onDead)
    return () => track.removeEventListener('ended', onDead)
  }, [track, onDead])
  return (
    <video
      ref={video}
      muted
      autoPlay
      playsInline
      onResize={({ currentTarget: { videoWidth, videoHeight } }) => videoHeight && onShape?.(videoWidth / videoHeight)}
      className={classes(
        'absolute inset-0 size-full',
        isWhole ? 'object-contain' : 'object-cover',
        isMirrored && '-scale-x-100',
      )}
    />
  )
}
