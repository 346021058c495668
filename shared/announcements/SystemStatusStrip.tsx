import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { AnnouncementActs } from './AnnouncementActs'
import type { PlatformAnnouncement } from './announcements'

type Props = { announcement?: PlatformAnnouncement; onDismiss: (announcement: PlatformAnnouncement) => void }

/** Whether the platform works, or what is the matter with it. */
export function SystemStatusStrip({ announcement, onDismiss }: Props) {
  const { t } = useTranslation('common')
  const tone = !announcement
    ? 'bg-green-soft text-green-text'
    : announcement.type === 'critical'
      ? 'bg-red-soft text-red-text'
      : 'bg-amber-soft text-amber-text'
  const Icon = announcement ? TriangleAlert : CircleCheck
  return (
    <output className={classes('flex gap-3 px-4 py-3 text-sm', tone)}>
      <span className="flex h-5 w-7 shrink-0 items-center justify-center">
        <Icon size={16} aria-hidden className={announcement && 'animate-pulse'} />
      </span>
      {announcement ? (
        <span className="min-w-0">
          <span className="block truncate font-medium">{announcement.title}</span>
          {announcement.content && <span className="line-clamp-2">{announcement.content}</span>}
          <AnnouncementActs announcement={announcement} onDismiss={() => onDismiss(announcement)} />
        </span>
      ) : (
        <span className="font-medium">{t('notifications.allSystemsOperational', 'All systems operational')}</span>
      )}
    </output>
  )
}
