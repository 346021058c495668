import { CalendarPlus, ExternalLink } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useBookingLink, useSuggestedSlots, type BookingLink } from './bookingLink'

type Props = Pick<ComponentProps<typeof Button>, 'variant' | 'size'> & {
  userId: string
  /** In place of "Book a meeting". */
  label?: string
  /** Shows the next free times before it leads on. */
  withSuggestions?: boolean
}

/** Leads to the page on which a colleague can be booked. Whoever has none gets no button. */
export function BookMeetingButton({ userId, label, withSuggestions = true, size = 'sm', variant }: Props) {
  const { t } = useTranslation('common')
  const { data: link } = useBookingLink(userId)
  if (!link) return null
  const words = label ?? t('booking.bookMeeting', 'Book a meeting')
  const look = { size, variant, icon: CalendarPlus }
  if (!withSuggestions) {
    return (
      <Button {...look} onClick={() => window.open(link.url, '_blank', 'noopener,noreferrer')}>
        {words}
      </Button>
    )
  }
  return (
    <Popover label={words} trigger={<Button {...look}>{words}</Button>}>
      <Suggestions link={link} />
    </Popover>
  )
}

function Suggestions({ link }: { link: BookingLink }) {
  const { t, i18n } = useTranslation('common')
  const slots = useSuggestedSlots(link.bookingTypeId)
  const time = new Intl.DateTimeFormat(i18n.language, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
  })
  const row = 'ring-inset-focus -mx-2 flex h-9 items-center gap-2 rounded-sm px-2 hover:bg-accent'
  return (
    <div className="text-sm">
      <p className="mb-2 font-semibold">{link.name}</p>
      <QueryView query={slots} size="inline" skeleton={<Skeleton rows={3} />}>
        {(free) => (
          <ul>
            {free.map(({ start }) => (
              <li key={start}>
                <a
                  href={`${link.url}?start=${encodeURIComponent(start)}`}
                  target="_blank"
                  rel="noopener noreferrer"
                  className={`${row} tnum`}
                >
                  {time.format(new Date(start))}
                </a>
              </li>
            ))}
            {free.length === 0 && (
              <li className="py-1 text-muted-foreground">{t('booking.noneFree', 'No free time in the next weeks')}</li>
            )}
          </ul>
        )}
      </QueryView>
      <a href={link.url} target="_blank" rel="noopener noreferrer" className={`${row} text-primary-text`}>
        <ExternalLink size={14} aria-hidden />
        {t('booking.allTimes', 'See all times')}
      </a>
    </div>
  )
}
