import { X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { toneClasses } from '~/shared/ui/tones'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useSinceOpening } from '~/shared/ui/useSinceOpening'
import { lookOfAnnouncement } from './announcementLook'
import { AnnouncementLink } from './AnnouncementLink'
import { canBeDismissed, type PlatformAnnouncement } from './announcements'
import { recordAnnouncementView } from './announcementsData'
import { useAnnouncements } from './useAnnouncements'
import { useBannerHostSlot } from './useBannerHostSlot'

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
        <BannerItem
          key={announcement.id}
          announcement={announcement}
          isCounted={isOwn}
          onDismiss={() => (onDismiss ?? dismiss)(announcement)}
        />
      ))}
    </div>
  )
}

type ItemProps = { announcement: PlatformAnnouncement; isCounted: boolean; onDismiss: () => void }

function BannerItem({ announcement, isCounted, onDismiss }: ItemProps) {
  const { t } = useTranslation('common')
  const { id, title, content, type, cta_text, cta_url, background_color, text_color } = announcement
  const [Icon, tone] = lookOfAnnouncement(type)
  useEffect(() => {
    if (isCounted) recordAnnouncementView(id)
  }, [id, isCounted])
  const isPhone = useIsMobile()
  const [isWhole, setWhole] = useState(false)
  /** One line on phones, until somebody wants to read all of it. */
  const isFolded = isPhone && !isWhole
  const words = (
    <>
      <b className="me-2 font-semibold">{title}</b>
      <span className="me-2">{content}</span>
    </>
  )
  return (
    <section
      aria-label={title}
      style={{ backgroundColor: background_color ?? undefined, color: text_color ?? undefined }}
      className={classes('flex items-start gap-3 border-b px-4 py-2 text-sm md:px-6', toneClasses[tone].soft)}
    >
      <span className="flex h-7 items-center">
        <Icon size={16} aria-hidden />
      </span>
      <p className={classes('min-w-0 flex-1 py-1', isFolded && 'flex gap-2')}>
        {isPhone ? (
          <button
            type="button"
            aria-expanded={isWhole}
            onClick={() => setWhole(!isWhole)}
            className={classes('min-w-0 text-start', isFolded && 'truncate')}
          >
            {words}
          </button>
        ) : (
          words
        )}
        {cta_text && cta_url && <AnnouncementLink href={cta_url} label={cta_text} />}
      </p>
      {canBeDismissed(announcement) && (
        <IconButton icon={X} size="sm" label={t('notifications.dismiss', 'Dismiss')} onClick={onDismiss} />
      )}
    </section>
  )
}
