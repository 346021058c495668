import { isNotetakerLinkActive, useMeetingNotetakerLinks } from '~/modules/meetings/services/notetakerLinks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/** Tells that somebody writes along, and when the notes are there. */
export function NotetakerStatusPill({ meetingCode }: { meetingCode: string }) {
  const { t } = useTranslation('meeting')
  const link = useMeetingNotetakerLinks([meetingCode]).data?.get(meetingCode)
  const isReady = Boolean(link?.transcriptionId)
  if (!link || (!isReady && !isNotetakerLinkActive(link))) return null
  return (
    <span
      className={classes(
        'hidden h-6 shrink-0 items-center gap-1.5 rounded-full ps-2 pe-2.5 text-xs font-medium md:inline-flex',
        isReady ? 'bg-green-soft text-green-text' : 'bg-purple-soft text-purple-text',
      )}
    >
      <span className={classes('size-1.5 animate-pulse rounded-full', isReady ? 'bg-green' : 'bg-purple')} />
      {isReady
        ? t('notesReady', 'AI notes ready')
        : link.botStatus === 'recording'
          ? t('notetakerRecording', 'AI notetaker recording')
          : t('notetakerJoining', 'AI notetaker joining…')}
    </span>
  )
}
