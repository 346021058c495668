import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { lookOfAnnouncement } from './announcementLook'
import { AnnouncementLink } from './AnnouncementLink'
import { canBeDismissed, type PlatformAnnouncement } from './announcements'

type Props = { announcement: PlatformAnnouncement; onDismiss: () => void }

/** An announcement among the news. */
export function AnnouncementListItem({ announcement, onDismiss }: Props) {
  const { t } = useTranslation('common')
  const { title, content, type, cta_text, cta_url } = announcement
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
        <div className="mt-1 flex items-center gap-3">
          {cta_text && cta_url && (
            <span className="text-primary-text">
              <AnnouncementLink href={cta_url} label={`${cta_text} →`} />
            </span>
          )}
          {canBeDismissed(announcement) && (
            <Button variant="link" size="sm" onClick={onDismiss}>
              {t('notifications.dismiss', 'Dismiss')}
            </Button>
          )}
        </div>
      </div>
    </li>
  )
}
