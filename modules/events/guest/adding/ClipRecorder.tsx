import { Circle, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { guestLimits } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { type Filming, recordStream } from '~/shared/recording/recordStream'
import { useDevice } from '~/shared/recording/useDevice'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { InkWindow } from '~/shared/ui/InkWindow'
import { CameraProblem } from './CameraProblem'
import { cameras, pictureOf } from './cameraStream'
import type { NewPhoto } from './waitingPhotos'

/** Some phones make only the last one. */
const kinds = ['video/webm;codecs=vp9,opus', 'video/webm', 'video/mp4']

type Clip = { file: File; address: string }

/** Records what a camera sees; the result is named after what the device could make. */
export function startClipRecording(stream: MediaStream | undefined, onEnd: (clip: File | undefined) => void) {
  if (!stream) return undefined
  return recordStream(stream, kinds, {
    largest: guestLimits.clip,
    pictureRate: 2_500_000,
    onEnd(clip) {
      const ending = clip?.type === 'video/mp4' ? 'mp4' : 'webm'
      onEnd(clip && new File([clip], `clip-${Date.now()}.${ending}`, { type: clip.type }))
    },
  })
}

type Props = {
  /** Guests are asked whether the host may show it as what they say. */
  asksToShow: boolean
  onAdd: (clips: NewPhoto[]) => Promise<unknown>
  onClose: () => void
}

/** Records a short clip with the camera of the device, and shows it before it goes out. */
export function ClipRecorder({ asksToShow, onAdd, onClose }: Props) {
  const { t } = useTranslation('social')
  const { stream, failure, turn } = useDevice('video', true, cameras.clip)
  const film = useRef<HTMLVideoElement>(null)
  const [filming, setFilming] = useState<Filming>()
  const [seconds, setSeconds] = useState(0)
  const [clip, setClip] = useState<Clip>()
  const [mayShow, setMayShow] = useState(false)
  useEffect(() => {
    if (film.current) film.current.srcObject = clip ? null : (stream ?? null)
  }, [stream, clip])
  useEffect(() => {
    if (clip) return () => URL.revokeObjectURL(clip.address)
  }, [clip])
  useEffect(() => {
    if (!filming) return
    const began = Date.now()
    const timer = setInterval(() => {
      const now = Math.floor((Date.now() - began) / 1000)
      setSeconds(now)
      if (now >= guestLimits.clipSeconds) filming.stop()
    }, 250)
    return () => clearInterval(timer)
  }, [filming])

  const begin = () => {
    setSeconds(0)
    setFilming(
      startClipRecording(stream, (file) => {
        setFilming(undefined)
        if (file) setClip({ file, address: URL.createObjectURL(file) })
      }),
    )
  }
  const add = async () => {
    if (!clip || !film.current) return
    const { videoWidth: width, videoHeight: height } = film.current
    await onAdd([{ file: clip.file, poster: await pictureOf(film.current), width, height, mayShow }])
    onClose()
  }
  return (
    <InkWindow
      title={t('recordClip', 'Record a clip')}
      backLabel={t('close', 'Close')}
      note={filming && `${clockText(seconds * 1000)} / ${clockText(guestLimits.clipSeconds * 1000)}`}
      onClose={onClose}
    >
      {failure && !clip ? (
        <CameraProblem failure={failure} onRetry={() => turn(true)} />
      ) : (
        <div className="flex min-h-0 flex-1 items-center justify-center p-4">
          {/* Guests film what they see; nobody writes it down. */}
          {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
          <video
            key={clip?.address}
            ref={film}
            src={clip?.address}
            autoPlay
            playsInline
            muted={!clip}
            controls={clip !== undefined}
            className="max-h-full max-w-full rounded-lg"
          />
        </div>
      )}
      <footer className="grid shrink-0 justify-center gap-3 p-4">
        {clip && asksToShow && (
          <Checkbox label={t('mayShow', 'The host may show this to others')} value={mayShow} onChange={setMayShow} />
        )}
        <div className="flex justify-center gap-2">
          {clip ? (
            <>
              <Button size="lg" onClick={() => setClip(undefined)}>
                {t('recordAgain', 'Record again')}
              </Button>
              <Button size="lg" variant="primary" loading={false} onClick={add}>
                {t('addClip', 'Add clip')}
              </Button>
            </>
          ) : filming ? (
            <Button size="lg" variant="danger" icon={Square} loading={false} onClick={() => filming.stop()}>
              {t('stop', 'Stop')}
            </Button>
          ) : (
            <Button size="lg" variant="primary" icon={Circle} disabled={!stream} onClick={begin}>
              {t('record', 'Record')}
            </Button>
          )}
        </div>
      </footer>
    </InkWindow>
  )
}
