import { arrow } from '~/packages/core/languages/arrow'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { AnnouncementLink } from './AnnouncementLink'
import { canBeDismissed, type PlatformAnnouncement } from './announcements'
import { recordAnnouncementView } from './announcementsData'

type Props = { announcement: PlatformAnnouncement; isCounted?: boolean; onDismiss: () => void }

/** What can be done with an announcement among the news: follow its link, put it away. Whoever finds it there has seen it. */
export function AnnouncementActs({ announcement, isCounted = true, onDismiss }: Props) {
  const { t } = useTranslation('common')
  const { id, cta_text, cta_url } = announcement
  useEffect(() => {
    if (isCounted) recordAnnouncementView(id)
  }, [id, isCounted])
  return (
    <span className="mt-1 flex items-center gap-3 empty:hidden">
      {cta_text && cta_url && <AnnouncementLink href={cta_url} label={`${cta_text} ${arrow()}`} />}
      {canBeDismissed(announcement) && (
        <Button variant="link" size="sm" onClick={onDismiss}>
          {t('notifications.dismiss', 'Dismiss')}
        </Button>
      )}
    </span>
  )
}
