import { useState } from 'react'
import { useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useSinceOpening } from '~/shared/ui/useSinceOpening'
import { canBeDismissed, type PlatformAnnouncement } from './announcements'
import { useAnnouncements } from './useAnnouncements'
import { useBannerHostSlot } from './useBannerHostSlot'

const AnnouncementStrip = promptPart(() => import('./AnnouncementStrip').then((file) => file.AnnouncementStrip))

type Props = {
  /** Shows exactly these, in place of those that are meant for the person. */
  announcements?: PlatformAnnouncement[]
  onDismiss?: (announcement: PlatformAnnouncement) => void
}

/**
 * The strips above a page. Those that come while it is open lie over its top until the next one, and those that end leave their
 * room free: nothing moves under a pointer.
 */
export function AnnouncementBanner({ announcements, onDismiss }: Props) {
  const isHost = useBannerHostSlot()
  const isOwn = announcements === undefined
  const source = useAnnouncements({ displayModes: ['banner'], enabled: isOwn && isHost })
  const known = useSinceOpening(source.announcements)
  const [closed, setClosed] = useState<string[]>([])
  const { pathname } = useLocation()
  const isThere = ({ id }: PlatformAnnouncement) => source.announcements.some((current) => current.id === id)
  const shown = announcements ?? (isHost ? known.filter((one) => !closed.includes(one.id) || isThere(one)) : [])
  const placeOf = ({ id }: PlatformAnnouncement) => `${pathname} ${id}`
  const late = isHost && isOwn ? source.announcements.filter((one) => !known.some(({ id }) => id === one.id)) : []
  const over = late.filter((one) => !closed.includes(placeOf(one)))
  const dismiss = (announcement: PlatformAnnouncement) => {
    setClosed([...closed, announcement.id])
    source.dismiss(announcement)
  }
  if (shown.length === 0 && over.length === 0) return null
  return (
    <div data-testid="announcement-banner" className="relative shrink-0">
      {shown.map((announcement) => (
        <div key={announcement.id} inert={isOwn && !isThere(announcement)} className="inert:invisible">
          <AnnouncementStrip
            announcement={announcement}
            isCounted={isOwn}
            onDismiss={() => (onDismiss ?? dismiss)(announcement)}
          />
        </div>
      ))}
      {over.length > 0 && (
        <output className="absolute inset-x-0 top-full z-shell block bg-background shadow-md">
          {over.map((announcement) => (
            <AnnouncementStrip
              key={announcement.id}
              announcement={announcement}
              isCounted
              // What has to stay covers no page for good: it stands above the next one.
              isPassing={!canBeDismissed(announcement)}
              onDismiss={() => {
                if (canBeDismissed(announcement)) dismiss(announcement)
                else setClosed([...closed, placeOf(announcement)])
              }}
            />
          ))}
        </output>
      )}
    </div>
  )
}
