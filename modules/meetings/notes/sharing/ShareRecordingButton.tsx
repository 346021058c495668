import { Share2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const ShareRecordingDialog = lazyPart(() => import('./ShareRecordingDialog').then((file) => file.ShareRecordingDialog))
const PostNoteDialog = lazyPart(() => import('./PostNoteDialog').then((file) => file.PostNoteDialog))

type Props = { transcriptionId: string; transcriptionTitle: string; isOwn: boolean; isOfMeeting: boolean }

/** Whoever made a recording lets others in. Everybody else who reads it can tell what it says. */
export function ShareRecordingButton({ transcriptionId, transcriptionTitle, isOwn, isOfMeeting }: Props) {
  const { t } = useTranslation('notes')
  const [open, setOpen] = useState<'share' | 'post'>()
  const close = () => setOpen(undefined)
  return (
    <>
      <Button icon={Share2} onClick={() => setOpen(isOwn ? 'share' : 'post')}>
        {t('share.button', 'Share')}
      </Button>
      <Suspense fallback={null}>
        {open === 'share' && (
          <ShareRecordingDialog
            recordingId={transcriptionId}
            title={transcriptionTitle}
            isOfMeeting={isOfMeeting}
            onClose={close}
            onPost={() => setOpen('post')}
          />
        )}
        {open === 'post' && <PostNoteDialog recordingId={transcriptionId} isOwn={isOwn} onClose={close} />}
      </Suspense>
    </>
  )
}
