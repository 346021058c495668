import { Download } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { failureText } from '~/shared/notices/showFailure'
import { Problem } from '~/shared/ui/Problem'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { convertWebmToMp4 } from './convertWebmToMp4'
import type { FilmEnd } from './filming'
import { RecordingPlayback } from './RecordingPlayback'
import type { FilmRequest } from './recordFilm'

export type Film = { file: File; src: string; why: FilmEnd }

type Props = FilmRequest & {
  film: Film
  /** Whether it lies somewhere else by now. */
  isKept: boolean
  onKept: () => void
  onClose: () => void
}

/** Shows a film until somebody takes it, keeps it on their device or gives it up. */
export function FilmReview({ film, action, take, also, discardText, isKept, onKept, onClose }: Props) {
  const { t } = useTranslation('recording')
  const [isTaking, setTaking] = useState(false)
  const [failure, setFailure] = useState<string>()
  const { file, src, why } = film

  const close = () => {
    URL.revokeObjectURL(src)
    onClose()
  }
  const closeRecorder = async () => {
    if (isTaking) return
    const isAgreed =
      isKept ||
      (await askToConfirm({
        title: t('discardTitle', 'Discard the recording?'),
        text:
          discardText ??
          t(
            'common:videoRecorder.discardConfirm',
            "Your recording hasn't been saved yet. If you close now it will be lost permanently. Discard it?",
          ),
        action: t('discard', 'Discard'),
      }))
    if (isAgreed) close()
  }
  const handOver = async (receive = take) => {
    setTaking(true)
    setFailure(undefined)
    try {
      await receive(file)
      close()
    } catch (error) {
      console.warn('[recording]', error)
      setFailure(failureText(error))
      setTaking(false)
    }
  }
  const keep = async () => {
    // Other programs play an MP4. Where the browser can't write one, the recording goes as it is.
    const mp4 = await convertWebmToMp4(file).catch(() => undefined)
    if (mp4) await saveBlobToDevice(mp4, file.name.replace(/\.webm$/, '.mp4'))
    else await saveBlobToDevice(file, file.name)
    onKept()
  }
  return (
    <Dialog
      title={t('result', 'Your recording')}
      size="lg"
      onClose={() => void closeRecorder()}
      action={{ label: action, onClick: () => void handOver(), loading: isTaking }}
      footer={
        <>
          <Button variant="ghost" icon={Download} onClick={keep}>
            {t('keep', 'Save to this device')}
          </Button>
          {also && (
            <Button disabled={isTaking} loading={false} onClick={() => handOver(also.take)}>
              {also.action}
            </Button>
          )}
        </>
      }
    >
      <div className="grid gap-3">
        {why !== 'stopped' && (
          <output className="text-sm text-muted-foreground">
            {why === 'full'
              ? t('full', 'The recording ended by itself: it is as large as can be stored.')
              : t('broken', 'The recording broke off. What was recorded until then is here.')}
          </output>
        )}
        <RecordingPlayback src={src} />
        {failure && (
          <Problem>
            {t('notTaken', 'The recording could not be saved. It is still here.')}
            <span className="block">{failure}</span>
          </Problem>
        )}
      </div>
    </Dialog>
  )
}
