import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Shows once something records. */
export function MergedAudioPill({ sourceCount }: { sourceCount: number }) {
  const { t } = useTranslation('meeting')
  if (sourceCount <= 0) return null
  return (
    <span
      title={t(
        'meeting.mergedAudioTooltip',
        'All participants are captured and mixed into the recording & AI notes — not just your mic.',
      )}
      className="ms-1 hidden h-6 shrink-0 items-center gap-1.5 rounded-full bg-purple-soft ps-2 pe-2.5 text-xs font-medium text-purple-text md:inline-flex"
    >
      <span className="size-1.5 animate-pulse rounded-full bg-purple" />
      {t('meeting.mergedAudio', 'Merged audio · {{count}} sources', { count: sourceCount })}
    </span>
  )
}
