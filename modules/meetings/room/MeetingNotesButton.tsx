import { useQuery, useQueryClient } from '@tanstack/react-query'
import { NotebookPen, Square } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { startMeetingNotes } from '~/modules/meetings/services/recorder/meetingRecorder'
import { recorderActions } from '~/modules/meetings/services/recorder/recorder'
import { recordingConsentQuery } from '~/modules/meetings/services/recorder/recordingConsent'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProcessingStage } from '~/packages/core/meetings/recording'
import { backendClient } from '~/packages/db/backendClient'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'

type Planned = { is_host: boolean; stages: ProcessingStage[] }

/** Meetings that were planned to be recorded begin with it as soon as two are there. Whoever stops the notes has stopped them. */
function usePlannedNotes(isRecorded: boolean, start: (stages: ProcessingStage[]) => Promise<void>): void {
  const code = useCall((call) => call.code)
  const isInside = useCall((call) => call.phase === 'inside' && call.peers.length > 0)
  const hasHost = useCall(({ people }) => people.some(({ role, state }) => role === 'host' && state === 'inside'))
  const [isOver, setOver] = useState(false)
  const { data: planned } = useQuery({
    queryKey: ['planned-notes', code],
    queryFn: async () =>
      (await backendClient.rpc('wanted_notes', { p_meeting_code: code }).throwOnError()).data as Planned | null,
    staleTime: Infinity,
    gcTime: 0,
  })
  if (isRecorded && !isOver) setOver(true)
  const begin = useEffectEvent((stages: ProcessingStage[]) => {
    setOver(true)
    // Somebody else was faster, or their browser does it.
    start(stages).catch((error: unknown) => console.warn('[notes] not begun:', error))
  })
  useEffect(() => {
    // As long as the host is there it is theirs to begin, or not to; the others also wait a little for them to come.
    if (!planned || !isInside || isOver || (hasHost && !planned.is_host)) return
    const timer = setTimeout(() => begin(planned.stages), planned.is_host ? 1000 : 6000)
    return () => clearTimeout(timer)
  }, [planned, isInside, isOver, hasHost])
}

/** Records the meeting for its notes. While somebody else does so there is nothing to press. */
export function MeetingNotesButton() {
  const { t } = useTranslation('meeting')
  const userId = useUserId()
  const userName = useCall((call) => call.own.name)
  const isRecorded = useCall((call) => call.recordedBy !== null)
  const isOwn = useRecorder((recorder) => recorder.about?.meetingId !== undefined)
  const isBusy = useRecorder((recorder) => recorder.about !== undefined)
  const queryClient = useQueryClient()
  /** Asks what the recorder asks, where the rules of the country want it. */
  const isAgreed = async () => {
    const { consentRequired } = await queryClient.fetchQuery(recordingConsentQuery(userId, null))
    return (
      !consentRequired ||
      askToConfirm({
        title: t('recordMeeting', 'Record this meeting?'),
        text: t('notes:everybodyAgrees', 'Everybody here knows that I record, and agrees'),
        action: t('notes:startRecording', 'Start recording'),
        danger: false,
      })
    )
  }
  const start = async () => {
    try {
      if (await isAgreed()) await startMeetingNotes({ userId, userName })
    } catch (error) {
      showToast({ kind: 'error', title: t('notesFailed', 'The notes could not be started'), text: failureText(error) })
    }
  }
  usePlannedNotes(isRecorded || isBusy, async (stages) => {
    if (await isAgreed()) await startMeetingNotes({ userId, userName, stages })
  })
  if (isOwn)
    return (
      <Button size="sm" icon={Square} loading={false} onClick={recorderActions.stop}>
        <span className="max-md:sr-only">{t('stopNotes', 'Stop notes')}</span>
      </Button>
    )
  if (isRecorded || isBusy) return null
  return (
    <span data-ai>
      <Button size="sm" icon={NotebookPen} onClick={start}>
        <span className="max-md:sr-only">{t('aiNotes', 'AI notes')}</span>
      </Button>
    </span>
  )
}
