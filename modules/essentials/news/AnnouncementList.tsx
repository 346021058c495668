import { AnnouncementListItem } from '~/shared/announcements/AnnouncementListItem'
import { SystemStatusStrip } from '~/shared/announcements/SystemStatusStrip'
import type { useAnnouncements } from '~/shared/announcements/useAnnouncements'

const troubles = ['critical', 'maintenance']

/** What the platform has to say, below how it is doing. */
export function AnnouncementList({ announcements, dismiss }: ReturnType<typeof useAnnouncements>) {
  const trouble = announcements.find(({ type }) => troubles.includes(type ?? ''))
  const others = announcements.filter((announcement) => announcement !== trouble)
  return (
    <div className="scroll-region">
      <SystemStatusStrip announcement={trouble} onDismiss={dismiss} />
      <ul>
        {others.map((announcement) => (
          <AnnouncementListItem
            key={announcement.id}
            announcement={announcement}
            onDismiss={() => dismiss(announcement)}
          />
        ))}
      </ul>
    </div>
  )
}
