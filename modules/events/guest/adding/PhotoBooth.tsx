import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDevice } from '~/shared/recording/useDevice'
import { Button } from '~/shared/ui/Button'
import { InkWindow } from '~/shared/ui/InkWindow'
import { CameraProblem } from './CameraProblem'
import { cameras, pictureOf } from './cameraStream'

/** Time to smile, in seconds. */
const countdown = 3

type Props = { onTake: (files: File[]) => void; onClose: () => void }

/** Takes a picture of whoever stands in front of the device, after a count. */
export function PhotoBooth({ onTake, onClose }: Props) {
  const { t } = useTranslation('social')
  const { stream, failure, turn } = useDevice('video', true, cameras.booth)
  const film = useRef<HTMLVideoElement>(null)
  const [left, setLeft] = useState<number>()
  useEffect(() => {
    if (film.current) film.current.srcObject = stream ?? null
  }, [stream])
  useEffect(() => {
    if (left === undefined) return
    const step = async () => {
      if (left > 1) return setLeft(left - 1)
      setLeft(undefined)
      const taken = film.current && (await pictureOf(film.current))
      if (taken) onTake([taken])
    }
    const timer = setTimeout(() => void step(), 1000)
    return () => clearTimeout(timer)
  }, [left, onTake])
  return (
    <InkWindow title={t('photoBooth', 'Photo booth')} backLabel={t('close', 'Close')} onClose={onClose}>
      {failure ? (
        <CameraProblem failure={failure} onRetry={() => turn(true)} />
      ) : (
        <div className="relative flex min-h-0 flex-1 items-center justify-center p-4">
          <video ref={film} autoPlay muted playsInline className="max-h-full max-w-full -scale-x-100 rounded-lg" />
          <span
            aria-live="assertive"
            className="heading pointer-events-none absolute text-[min(40vw,16rem)] leading-none"
          >
            {left}
          </span>
        </div>
      )}
      <footer className="flex shrink-0 justify-center p-4">
        <Button size="lg" variant="primary" disabled={!stream || left !== undefined} onClick={() => setLeft(countdown)}>
          {t('takePicture', 'Take the photo')}
        </Button>
      </footer>
    </InkWindow>
  )
}
