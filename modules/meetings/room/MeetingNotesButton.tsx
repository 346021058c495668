import { NotebookPen, Square } from 'lucide-react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { startMeetingNotes } from '~/modules/meetings/services/recorder/meetingRecorder'
import { recorderActions } from '~/modules/meetings/services/recorder/recorder'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** Records the meeting for its notes. While somebody else does so there is nothing to press. */
export function MeetingNotesButton() {
  const { t } = useTranslation('meeting')
  const userId = useUserId()
  const userName = useCall((call) => call.own.name)
  const isRecorded = useCall((call) => call.recordedBy !== null)
  const isOwn = useRecorder((recorder) => recorder.about?.meetingId !== undefined)
  const isBusy = useRecorder((recorder) => recorder.about !== undefined)
  const start = async () => {
    try {
      await startMeetingNotes({ userId, userName })
    } catch (error) {
      showToast({ kind: 'error', title: t('notesFailed', 'The notes could not begin'), text: failureText(error) })
    }
  }
  if (isOwn)
    return (
      <Button size="sm" icon={Square} onClick={recorderActions.stop}>
        {t('stopNotes', 'Stop notes')}
      </Button>
    )
  if (isRecorded || isBusy) return null
  return (
    <Button size="sm" icon={NotebookPen} onClick={start}>
      {t('aiNotes', 'AI notes')}
    </Button>
  )
}
