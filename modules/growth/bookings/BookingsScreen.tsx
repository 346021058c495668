import { CalendarPlus, Plus } from 'lucide-react'
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { CustomersCalendar } from '~/modules/calendar/services/CustomersCalendar'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { useToday } from '~/shared/ui/useToday'
import { BookingTypeDialog } from './BookingTypeDialog'
import { BookingTypes } from './BookingTypes'
import { useBookingTypes } from './bookingsData'
import { NewBooking } from './NewBooking'
import { PrintBookings } from './PrintBookings'
import { UpcomingBookings } from './UpcomingBookings'

// The days of all countries come along.
const HolidayPicker = lazyPart(() => import('./holidays/HolidayPicker').then((file) => file.HolidayPicker))

type View = 'upcoming' | 'calendar' | 'types'

/** What customers have booked, and what they can book. */
export function BookingsScreen() {
  const { t } = useTranslation('bookings')
  const [params, setParams] = useSearchParams()
  const { canEdit } = useCrmRights()
  const today = useToday()
  const { data: types = [] } = useBookingTypes()
  const view = (['calendar', 'types'] as const).find((one) => one === params.get('view')) ?? 'upcoming'
  const date = params.get('date') ?? today
  const go = (changes: Partial<Record<'view' | 'date' | 'type' | 'holidays' | 'book', string | undefined>>) =>
    setParams(
      (before) => {
        for (const [name, value] of Object.entries(changes)) {
          if (value === undefined) before.delete(name)
          else before.set(name, value)
        }
        return before
      },
      { replace: true },
    )
  const edited = params.get('type')
  const add = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => go({ view: 'types', type: 'new' })}>
      {t('types.new', 'New Booking Type')}
    </Button>
  )
  const bookable = types.filter(({ is_active }) => is_active !== false)
  const book =
    canEdit && bookable.length > 0 ? (
      <Button variant="primary" icon={Plus} onClick={() => go({ book: '' })}>
        {t('newBooking', 'New Booking')}
      </Button>
    ) : (
      add
    )
  return (
    <Page
      title={t('title', 'Bookings')}
      ground="sheet"
      scrolls={false}
      actions={
        view === 'calendar' ? (
          canEdit && (
            <Button variant="primary" icon={CalendarPlus} onClick={() => go({ holidays: '' })}>
              {t('holidays.add', 'Add holidays')}
            </Button>
          )
        ) : view === 'types' ? (
          add
        ) : (
          <>
            <PrintBookings />
            {book}
          </>
        )
      }
    >
      <Tabs<View>
        isPageWide
        label={t('title', 'Bookings')}
        value={view}
        onChange={(next) => go({ view: next })}
        tabs={[
          { value: 'upcoming', label: t('upcoming', 'Upcoming') },
          { value: 'calendar', label: t('calendarView', 'Calendar') },
          { value: 'types', label: t('types.title', 'Booking types') },
        ]}
      />
      {view === 'upcoming' && <UpcomingBookings add={book} />}
      {view === 'types' && <BookingTypes add={add} onEdit={(id) => go({ type: id })} />}
      {view === 'calendar' && (
        <Suspense fallback={<Skeleton rows={12} />}>
          <CustomersCalendar date={date} onDate={(next) => go({ date: next })} />
        </Suspense>
      )}
      {edited !== null && canEdit && (edited === 'new' || types.some(({ id }) => id === edited)) && (
        <BookingTypeDialog type={types.find(({ id }) => id === edited)} onClose={() => go({ type: undefined })} />
      )}
      {params.has('book') && canEdit && bookable.length > 0 && (
        <NewBooking types={bookable} onClose={() => go({ book: undefined })} />
      )}
      {params.has('holidays') && canEdit && (
        <Suspense>
          <HolidayPicker
            year={Number(date.slice(0, 4))}
            onClose={(year) => go({ holidays: undefined, ...(year && { date: `${year}-01-01` }) })}
          />
        </Suspense>
      )}
    </Page>
  )
}
