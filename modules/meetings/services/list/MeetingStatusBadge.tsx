import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'
import type { MeetingListItem } from './meetingList'

/** Whether it goes on now, and with how many. */
export function MeetingStatusBadge({
  meeting,
}: {
  meeting: Pick<MeetingListItem, 'meetingStatus' | 'liveParticipantCount'>
}) {
  const { t } = useTranslation('meeting')
  const { meetingStatus, liveParticipantCount: count } = meeting
  if (meetingStatus === 'live') {
    return (
      <span className="tnum inline-flex h-5 shrink-0 items-center gap-1.5 rounded-full bg-red-soft px-2 text-xs font-medium text-red-text">
        <span className="size-1.5 animate-skeleton rounded-full bg-red" aria-hidden />
        {t('i18n.live', 'Live')}
        {count ? ` · ${count}` : ''}
      </span>
    )
  }
  const words = {
    scheduled: t('i18n.scheduled', 'Scheduled'),
    cancelled: t('i18n.cancelled', 'Cancelled'),
    ended: t('i18n.ended', 'Ended'),
  }
  return <Tag>{words[meetingStatus]}</Tag>
}
