import { CalendarCheck, X } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { contactAddress } from '~/modules/growth/services/contact'
import { useCrmRights } from '~/modules/growth/services/useCrmRights'
import { Person } from '~/shared/people/Person'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { dayOf, nearDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { asTone, toneClasses } from '~/shared/ui/tones'
import { useToday } from '~/shared/ui/useToday'
import { BookingStatusBadge } from './BookingStatusBadge'
import { useBookingChanges, useUpcomingBookings, type Booking } from './bookingsData'

const step = 20

export function UpcomingBookings({ add }: { add: ReactNode }) {
  const { t } = useTranslation('bookings')
  const [count, setCount] = useState(step)
  const bookings = useUpcomingBookings(count)
  return (
    <div className="scroll-region">
      <QueryView query={bookings} errorTitle={t('failed', 'Bookings could not be loaded')}>
        {(rows) =>
          rows.length === 0 ? (
            <EmptyState
              icon={CalendarCheck}
              title={t('empty', 'Nothing booked yet')}
              text={t('use', 'Send customers the address of a booking type. They choose a time at which you are free')}
              actions={add}
            />
          ) : (
            <>
              <ul className="divide-y border-b">
                {rows.map((booking) => (
                  <BookingRow key={booking.id} booking={booking} />
                ))}
              </ul>
              {rows.length === count && (
                <p className="py-3 text-center">
                  <Button variant="ghost" loading={bookings.isFetching} onClick={() => setCount(count + step)}>
                    {t('more', 'Show more')}
                  </Button>
                </p>
              )}
            </>
          )
        }
      </QueryView>
    </div>
  )
}

function BookingRow({ booking }: { booking: Booking }) {
  const { t, i18n } = useTranslation('bookings')
  const today = useToday()
  const { canEdit } = useCrmRights()
  const { cancel } = useBookingChanges()
  const { id, start_time, end_time, status, booking_type: type, contact, guest_name, notes, assigned_to } = booking
  const [start, end] = [new Date(start_time), new Date(end_time)]
  const time = new Intl.DateTimeFormat(i18n.language, { timeStyle: 'short' })
  const name = [contact?.first_name, contact?.last_name].filter(Boolean).join(' ') || guest_name
  const place =
    type?.place === 'video'
      ? t('types.byVideo', 'Video meeting')
      : type?.place === 'phone'
        ? t('types.byPhone', 'By phone')
        : type?.address
  const callOff = async () => {
    const isSure = await askToConfirm({
      title: t('cancelTitle', 'Cancel this booking?'),
      text: t('cancelText', '{{name}} gets a mail about it, and the time is free again.', { name }),
      action: t('cancel', 'Cancel booking'),
    })
    if (isSure) cancel.mutate(id)
  }
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-3 text-sm md:px-6">
      {/* On phones the time and the guest stand on a line of their own. */}
      <span aria-hidden className="order-1 basis-full md:hidden" />
      <div className="tnum shrink-0 max-md:order-2 max-md:flex max-md:items-baseline max-md:gap-1.5 max-md:ps-5 md:w-36">
        <p className="font-medium">{nearDay(dayOf(start), i18n.language, today)}</p>
        <p className="text-xs text-muted-foreground">{time.formatRange(start, end)}</p>
      </div>
      <span
        aria-hidden
        className={`h-8 w-1 shrink-0 rounded-full ${toneClasses[asTone(type?.color ?? 'teal')].solid}`}
      />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium">{type?.name ?? t('meeting', 'Meeting')}</p>
        <p className="truncate text-xs text-muted-foreground">{[place, notes].filter(Boolean).join(' · ')}</p>
      </div>
      <div className="min-w-0 max-md:order-3 md:min-w-40">
        {contact ? (
          <RecordLink name={name ?? '—'} href={contactAddress(contact.id)} url={contact.avatar_url} />
        ) : (
          (name ?? '—')
        )}
      </div>
      <span className="max-md:hidden">{assigned_to && <Person id={assigned_to} isFaceOnly />}</span>
      <BookingStatusBadge status={status} />
      {canEdit && status === 'confirmed' && (
        <MoreMenu
          loading={cancel.isPending}
          entries={[{ label: t('cancel', 'Cancel booking'), icon: X, danger: true, onSelect: () => void callOff() }]}
        />
      )}
    </li>
  )
}
