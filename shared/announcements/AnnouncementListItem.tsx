import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { AnnouncementActs } from './AnnouncementActs'
import { lookOfAnnouncement } from './announcementLook'
import type { PlatformAnnouncement } from './announcements'

type Props = { announcement: PlatformAnnouncement; isCounted?: boolean; onDismiss: () => void }

/** An announcement among the news. */
export function AnnouncementListItem({ announcement, isCounted, onDismiss }: Props) {
  const { title, content, type } = announcement
  const [Icon, tone] = lookOfAnnouncement(type)
  return (
    <li className="flex gap-3 border-b px-4 py-3">
      <span
        className={classes('flex size-7 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}
      >
        <Icon size={14} aria-hidden />
      </span>
      <div className="min-w-0 flex-1 text-sm">
        <h3 className="truncate font-medium">{title}</h3>
        {content && <p className="line-clamp-2 text-muted-foreground">{content}</p>}
        <div className="text-primary-text">
          <AnnouncementActs announcement={announcement} isCounted={isCounted} onDismiss={onDismiss} />
        </div>
      </div>
    </li>
  )
}
