import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AnnouncementBanner } from '~/shared/announcements/AnnouncementBanner'
import { AnnouncementListItem } from '~/shared/announcements/AnnouncementListItem'
import type { PlatformAnnouncement } from '~/shared/announcements/announcements'
import { SiteDownNotice } from '~/shared/announcements/SiteDownScreen'

const stay = () => undefined

/** An unfinished announcement in the place where people will find it. */
export function AnnouncementPreview({ announcement }: { announcement: PlatformAnnouncement }) {
  const { t } = useTranslation('admin')
  return (
    <section aria-label={t('announcements.preview', 'How people see it')}>
      <h2 className="mb-2 text-sm font-semibold">{t('announcements.preview', 'How people see it')}</h2>
      <div className="overflow-hidden rounded-lg border bg-card">
        {announcement.display_mode === 'banner' && (
          <AnnouncementBanner announcements={[announcement]} onDismiss={stay} />
        )}
        {announcement.display_mode === 'notification' && (
          <ul>
            <AnnouncementListItem announcement={announcement} isCounted={false} onDismiss={stay} />
          </ul>
        )}
        {announcement.display_mode === 'site_down' ? (
          <div className="flex flex-col items-center gap-4 px-6 py-12 text-center">
            <SiteDownNotice notice={announcement} />
          </div>
        ) : (
          <div aria-hidden className="grid gap-3 p-6">
            <div className="h-4 w-1/3 rounded-xs bg-muted" />
            <div className="h-24 rounded-md bg-muted" />
          </div>
        )}
      </div>
    </section>
  )
}
