import { ChevronDown, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { toneClasses } from '~/shared/ui/tones'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { lookOfAnnouncement } from './announcementLook'
import { AnnouncementLink } from './AnnouncementLink'
import { canBeDismissed, type PlatformAnnouncement } from './announcements'
import { recordAnnouncementView } from './announcementsData'

type Props = {
  announcement: PlatformAnnouncement
  isCounted: boolean
  /** It lies over a page, and can be closed there even if it comes back. */
  isPassing?: boolean
  onDismiss: () => void
}

export function AnnouncementStrip({ announcement, isCounted, isPassing, onDismiss }: Props) {
  const { t } = useTranslation('common')
  const { id, title, content, type, cta_text, cta_url, background_color, text_color } = announcement
  const [Icon, tone] = lookOfAnnouncement(type)
  useEffect(() => {
    if (isCounted) recordAnnouncementView(id)
  }, [id, isCounted])
  const isPhone = useIsMobile()
  const [isWhole, setWhole] = useState(false)
  /** The title alone on phones, until somebody wants to read all of it. */
  const isFolded = isPhone && !isWhole
  const words = (
    <>
      <b className="me-2 font-semibold">{title}</b>
      {!isFolded && <span className="me-2">{content}</span>}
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
            className={classes('touch-target relative min-w-0 text-start', isFolded && 'flex items-center')}
          >
            <span className={classes('block min-w-0', isFolded && 'truncate')}>{words}</span>
            {isFolded && <ChevronDown size={16} className="shrink-0" aria-hidden />}
          </button>
        ) : (
          words
        )}
        {cta_text && cta_url && <AnnouncementLink href={cta_url} label={cta_text} />}
      </p>
      {(isPassing || canBeDismissed(announcement)) && (
        <IconButton icon={X} size="sm" label={t('notifications.dismiss', 'Dismiss')} onClick={onDismiss} />
      )}
    </section>
  )
}
