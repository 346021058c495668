import { Link } from 'react-router'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { useCall } from '~/modules/meetings/services/call/callState'
import { isNotetakerLinkActive, useMeetingNotetakerLinks } from '~/modules/meetings/services/notetakerLinks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/** Tells that somebody writes along, and when the notes are there. */
export function NotetakerStatusPill({ meetingCode }: { meetingCode: string }) {
  const { t } = useTranslation('meeting')
  const link = useMeetingNotetakerLinks([meetingCode]).data?.get(meetingCode)
  const isReady = Boolean(link?.transcriptionId)
  // Who records stands there already.
  const isRecorded = useCall((call) => call.recordedBy !== null)
  if (!link || isRecorded || (!isReady && !isNotetakerLinkActive(link))) return null
  const look = classes(
    'hidden h-6 shrink-0 items-center gap-1.5 rounded-full ps-2 pe-2.5 text-xs font-medium md:inline-flex',
    isReady ? 'bg-green-soft text-green-text' : 'bg-purple-soft text-purple-text',
  )
  if (link.transcriptionId)
    return (
      // The call goes on in its small window.
      <Link to={recordingAddress(link.transcriptionId)} className={`${look} hover:underline`}>
        <span className="size-1.5 rounded-full bg-green" />
        {t('notesReady', 'AI notes ready')}
      </Link>
    )
  return (
    <span className={look}>
      <span className="size-1.5 animate-pulse rounded-full bg-purple" />
      {link.botStatus === 'recording'
        ? t('notetakerRecording', 'AI notetaker recording')
        : t('notetakerJoining', 'AI notetaker joining…')}
    </span>
  )
}
