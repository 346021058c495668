import { Monitor, Video } from 'lucide-react'
import { useCallback, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { Switch } from '~/shared/ui/Switch'
import { canMixCamera } from './compositeVideo'
import { startFilming, type FilmEnd, type Filming } from './filming'
import { playStartTone } from './playStartTone'
import type { FilmRequest } from './recordFilm'
import { useDevice } from './useDevice'

type Props = Pick<FilmRequest, 'hasFace' | 'largest'> & {
  isOpen: boolean
  onStart: (filming: Filming) => void
  onEnd: (film: Blob | undefined, why: FilmEnd) => void
  onClose: () => void
}

/** Asks for face and voice, and shows how the film will look. */
export function FilmSetup({ hasFace = false, largest, isOpen, onStart, onEnd, onClose }: Props) {
  const { t } = useTranslation('recording')
  const [canMix] = useState(canMixCamera)
  const camera = useDevice('video', hasFace && canMix)
  const microphone = useDevice('audio', hasFace)
  const [isStarting, setStarting] = useState(false)
  const [failure, setFailure] = useState<'refused' | 'short'>()

  const start = async () => {
    setStarting(true)
    setFailure(undefined)
    try {
      const filming = await startFilming({
        camera: camera.stream,
        microphone: microphone.stream,
        largest,
        onEnd: (film, why) => {
          if (!film) setFailure(why === 'stopped' ? 'short' : 'refused')
          onEnd(film, why)
        },
      })
      if (filming) {
        playStartTone()
        onStart(filming)
      }
    } catch (error) {
      console.warn('[recording]', error)
      setFailure('refused')
    } finally {
      setStarting(false)
    }
  }
  const failures = {
    refused: t('refused', 'Allow it for this page in the settings of your browser.'),
    busy: t('busy', 'Another program is using it.'),
  }
  const cameraFailures = { ...failures, missing: t('missingCamera', 'No camera was found on this device.') }
  const microphoneFailures = { ...failures, missing: t('missingMicrophone', 'No microphone was found on this device.') }
  return (
    <Dialog
      title={t('title', 'Record your screen')}
      text={t('text', 'Your browser asks next which screen, window or tab to show.')}
      isOpen={isOpen}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <div
          aria-hidden
          className="relative flex aspect-video items-center justify-center overflow-hidden rounded-lg border bg-muted text-subtle-foreground"
        >
          <Monitor size={32} strokeWidth={1.5} />
          {camera.stream && <Face stream={camera.stream} />}
        </div>
        {canMix ? (
          <Switch
            label={t('camera', 'Show my face')}
            help={camera.failure ? cameraFailures[camera.failure] : t('cameraHelp', 'In a circle in the corner')}
            value={camera.isOn}
            onChange={camera.turn}
          />
        ) : (
          <p className="text-sm text-muted-foreground">
            {t('noCamera', 'This browser cannot put your face over the screen. The video shows the screen alone.')}
          </p>
        )}
        <Switch
          label={t('microphone', 'Record my voice')}
          help={microphone.failure && microphoneFailures[microphone.failure]}
          value={microphone.isOn}
          onChange={microphone.turn}
        />
        {failure && (
          <Problem>
            {failure === 'short'
              ? t('tooShort', 'You stopped before anything was recorded.')
              : t('failed', 'Nothing was recorded. Your browser may not be allowed to show the screen.')}
          </Problem>
        )}
        {/* Not the action of the dialog, which would ask about changed switches before it closes. */}
        <Button
          variant="primary"
          icon={Video}
          loading={isStarting}
          disabled={camera.isOpening || microphone.isOpening}
          onClick={() => start()}
        >
          {t('start', 'Start recording')}
        </Button>
      </div>
    </Dialog>
  )
}

/** Where and as large as in the film, which has it at the right in every language. */
function Face({ stream }: { stream: MediaStream }) {
  const show = useCallback(
    (video: HTMLVideoElement | null) => {
      if (video) video.srcObject = stream
    },
    [stream],
  )
  return (
    <video
      ref={show}
      autoPlay
      muted
      playsInline
      style={{ right: '2.25%', bottom: '4%', height: '28%' }}
      className="absolute aspect-square rounded-full border-2 border-white/90 object-cover"
    />
  )
}
