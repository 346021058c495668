import { Circle } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { usePlaceMedia } from '~/modules/videos/screen/useTakeFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordFilm } from '~/shared/recording/recordFilm'
import { RecordingPlayback } from '~/shared/recording/RecordingPlayback'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { ProgressModal } from '~/shared/ui/ProgressModal'
import { useRecordingSave } from './useRecordingSave'

/** Films the screen with the camera, turns it into a file that plays everywhere, and puts that into the film. */
export function ScreenRecorderDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('videos')
  const place = usePlaceMedia()
  const { phase, progress, result, save, reset } = useRecordingSave()
  const discardText = t(
    'screenRecorder.discardConfirm',
    "Your recording hasn't been saved yet. If you close now it will be lost permanently. Discard it?",
  )

  const record = async () => {
    reset()
    let capture: File | undefined
    await recordFilm({
      action: t('screenRecorder.use', 'Use this recording'),
      hasFace: true,
      discardText,
      take: (film) => void (capture = film),
    })
    if (!capture || !(await save(capture))) onClose()
  }
  const begin = useEffectEvent(() => void record())
  useEffect(() => begin(), [])
  const close = () => {
    reset()
    onClose()
  }
  const giveUp = async (next: () => unknown) => {
    const question = { title: t('recording:discardTitle', 'Discard the recording?'), text: discardText }
    if (await askToConfirm({ ...question, action: t('recording:discard', 'Discard') })) next()
  }
  return (
    <>
      <ProgressModal
        open={phase === 'converting' || phase === 'saving'}
        label={
          phase === 'converting'
            ? t('screenRecorder.convertingToMp4', 'Converting to MP4…')
            : t('screenRecorder.savingRecording', 'Saving your recording…')
        }
        progress={phase === 'converting' ? progress : undefined}
      />
      {result && (
        <Dialog
          size="lg"
          title={t('recording:result', 'Your recording')}
          onClose={() => void giveUp(close)}
          action={{
            label: t('screenRecorder.put', 'Add to the video'),
            onClick: () => {
              place([result.media])
              // The button has to be there until its press is over.
              setTimeout(close)
            },
          }}
          footer={
            <Button variant="ghost" icon={Circle} loading={false} onClick={() => giveUp(record)}>
              {t('screenRecorder.again', 'Record another one')}
            </Button>
          }
        >
          <RecordingPlayback src={result.src} />
        </Dialog>
      )}
    </>
  )
}
