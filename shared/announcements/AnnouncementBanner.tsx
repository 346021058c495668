import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useSinceOpening } from '~/shared/ui/useSinceOpening'
import type { PlatformAnnouncement } from './announcements'
import { useAnnouncements } from './useAnnouncements'
import { useBannerHostSlot } from './useBannerHostSlot'

const AnnouncementStrip = promptPart(() => import('./AnnouncementStrip').then((file) => file.AnnouncementStrip))

type Props = {
  /** Shows exactly these, in place of those that are meant for the person. */
  announcements?: PlatformAnnouncement[]
  onDismiss?: (announcement: PlatformAnnouncement) => void
}

/** The strip above a page. */
export function AnnouncementBanner({ announcements, onDismiss }: Props) {
  const isHost = useBannerHostSlot()
  const isOwn = announcements === undefined
  const source = useAnnouncements({ displayModes: ['banner'], enabled: isOwn && isHost })
  const known = useSinceOpening(source.announcements)
  const [dismissed, setDismissed] = useState<string[]>([])
  // One that could not be dismissed comes back.
  const isThere = ({ id }: PlatformAnnouncement) =>
    !dismissed.includes(id) || source.announcements.some((current) => current.id === id)
  const shown = announcements ?? (isHost ? known.filter(isThere) : [])
  const dismiss = (announcement: PlatformAnnouncement) => {
    setDismissed([...dismissed, announcement.id])
    source.dismiss(announcement)
  }
  if (shown.length === 0) return null
  return (
    <div data-testid="announcement-banner" className="shrink-0">
      {shown.map((announcement) => (
        <AnnouncementStrip
          key={announcement.id}
          announcement={announcement}
          isCounted={isOwn}
          onDismiss={() => (onDismiss ?? dismiss)(announcement)}
        />
      ))}
    </div>
  )
}
