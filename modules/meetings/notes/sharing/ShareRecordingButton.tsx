import { Share2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const ShareRecordingDialog = lazyPart(() => import('./ShareRecordingDialog').then((file) => file.ShareRecordingDialog))
const PostNoteDialog = lazyPart(() => import('./PostNoteDialog').then((file) => file.PostNoteDialog))

type Props = { transcriptionId: string; transcriptionTitle: string }

export function ShareRecordingButton({ transcriptionId, transcriptionTitle }: Props) {
  const { t } = useTranslation('notes')
  const [open, setOpen] = useState<'share' | 'post'>()
  const close = () => setOpen(undefined)
  return (
    <>
      <Button icon={Share2} onClick={() => setOpen('share')}>
        {t('share.button', 'Share')}
      </Button>
      <Suspense fallback={null}>
        {open === 'share' && (
          <ShareRecordingDialog
            recordingId={transcriptionId}
            title={transcriptionTitle}
            onClose={close}
            onPost={() => setOpen('post')}
          />
        )}
        {open === 'post' && <PostNoteDialog recordingId={transcriptionId} onClose={close} />}
      </Suspense>
    </>
  )
}
