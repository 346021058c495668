import { Maximize, Volume2 } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { toggleFullScreen } from '~/shared/ui/toggleFullScreen'
import { openForwardedStream, openHlsStream, type Stream } from './openStream'

type Props = {
  url: string
  meetingCode: string
  /** The picture has stood still for ten seconds, or never came. */
  onStill: () => unknown
}

const still = 10_000

const signOfLife = 20_000

/** Those who present read how many watch. */
function useSignOfLife(meetingCode: string): void {
  useEffect(() => {
    const viewer = crypto.randomUUID()
    const tell = () =>
      void callAsVisitor('/functions/v1/realtimekit-meeting', { action: 'watching', meetingCode, viewer }).catch(
        () => undefined,
      )
    tell()
    const timer = setInterval(tell, signOfLife)
    return () => clearInterval(timer)
  }, [meetingCode])
}

/** Plays a webinar, without sound until the browser allows it. */
export function StreamView({ url, meetingCode, onStill }: Props) {
  const { t } = useTranslation('meeting')
  const box = useRef<HTMLDivElement>(null)
  const video = useRef<HTMLVideoElement>(null)
  const voices = useRef<HTMLAudioElement[]>([])
  const [isSilent, setSilent] = useState(true)
  const [attempt, setAttempt] = useState(0)
  const [isRefused, setRefused] = useState(false)
  const tellStill = useEffectEvent(onStill)
  useSignOfLife(meetingCode)

  useEffect(() => {
    const element = video.current
    if (!element) return undefined
    let stream: Stream | undefined
    let isOver = false
    const show = (track: MediaStreamTrack) => {
      if (track.kind === 'video') element.srcObject = new MediaStream([track])
      else {
        const voice = new Audio()
        voice.srcObject = new MediaStream([track])
        voices.current.push(voice)
        voice.play().then(
          () => setSilent(false),
          () => setSilent(true),
        )
      }
      element.play().catch(() => undefined)
    }
    const isPieces = new URL(url, location.href).pathname.endsWith('.m3u8')
    const opening = isPieces ? openHlsStream(url, element) : openForwardedStream(url, meetingCode, show)
    opening.then(
      (opened) => {
        if (isOver) return opened.close()
        stream = opened
        setRefused(false)
      },
      (error: unknown) => {
        console.warn('The webinar could not be opened', error)
        if (!isOver) setRefused(true)
      },
    )
    let seenAt = Date.now()
    let seen = -1
    const timer = setInterval(() => {
      const frames = element.getVideoPlaybackQuality().totalVideoFrames
      if (frames !== seen) seenAt = Date.now()
      seen = frames
      if (document.hidden || Date.now() - seenAt < still) return
      seenAt = Date.now()
      void tellStill()
      // A camera that is off is no lost line.
      if (!stream?.isAlive()) setAttempt((count) => count + 1)
    }, 1000)
    return () => {
      isOver = true
      clearInterval(timer)
      stream?.close()
      for (const voice of voices.current) voice.pause()
      voices.current = []
      element.srcObject = null
    }
  }, [url, meetingCode, attempt])

  const hear = () => {
    for (const voice of voices.current) void voice.play()
    if (video.current) video.current.muted = false
    setSilent(false)
  }
  return (
    <div ref={box} className="relative size-full overflow-hidden rounded-lg bg-black">
      {/* People who speak now have no captions yet. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video ref={video} muted autoPlay playsInline className="size-full object-contain" />
      {isRefused && (
        <output className="absolute inset-0 flex items-center justify-center p-6 text-center text-sm text-muted-foreground">
          {t('webinar.late', 'The video has not come through yet. It is tried again every few seconds.')}
        </output>
      )}
      <span className="absolute end-3 bottom-3 flex gap-2">
        {isSilent && !isRefused && (
          <Button variant="primary" icon={Volume2} onClick={hear}>
            {t('webinar.hear', 'Turn on sound')}
          </Button>
        )}
        <IconButton
          icon={Maximize}
          variant="soft"
          label={t('webinar.fullScreen', 'Full screen')}
          onClick={() => toggleFullScreen(box.current)}
        />
      </span>
    </div>
  )
}
