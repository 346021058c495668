/*
 * A button that opens the dialog for a new recording, which also opens by itself when the address
 * holds the parameter record. Either way the dialog is shown only while the recorder's phase is
 * none, and close clears both reasons for it to be open.
 */
import { Mic } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const RecordDialog = lazyPart(() => import('./RecordDialog').then((file) => file.RecordDialog))

/** Begins a recording. With "?record" in the address it asks at once. */
export function RecordButton() {
  const { t } = useTranslation('notes')
  const [address, setAddress] = useSearchParams()
  const isAsked = address.has('record')
  const [isOpen, setOpen] = useState(false)
  const isRecording = useRecorder((recorder) => recorder.phase !== 'none')
  const close = () => {
    setOpen(false)
    // Left in the address, record would keep the dialog open. The comma hands back the parameters,
    // as delete itself returns nothing.
    if (isAsked) setAddress((now) => (now.delete('record'), now), { replace: true })
  }
  return (
    <>
      <Button variant="primary" icon={Mic} disabled={isRecording} onClick={() => setOpen(true)}>
        {t('record', 'Record')}
      </Button>
      {(isOpen || isAsked) && !isRecording && (
        <Suspense fallback={null}>
          <RecordDialog onClose={close} />
        </Suspense>
      )}
    </>
  )
}
