import { useQuery } from '@tanstack/react-query'
import { CalendarDays } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueClock } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { BookingSheet } from './BookingSheet'
import { rentalsAddress } from './rentals'
import { nameOfRented, rentalBookingsQuery, type RentalBooking } from './rentalsData'
import { RentalStatus } from './RentalStatus'

type Props = { venue: Venue; mayEdit: boolean; onNew: () => void }

/** Who has what, and until when. */
export function Bookings({ venue, mayEdit, onNew }: Props) {
  const { t, i18n } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const isOver = params.get('show') === 'past'
  const query = useQuery(rentalBookingsQuery(venue, isOver))
  const show: Record<string, string> = isOver ? { show: 'past' } : {}
  const addressOf = ({ id }: RentalBooking) => `${rentalsAddress}?${new URLSearchParams({ ...show, booking: id })}`
  const nameOf = (booking: RentalBooking) => nameOfRented(booking) ?? t('rentals.nothing', 'No item')
  const money = ({ total, currency }: RentalBooking) => writeExactly(total, currency, i18n.language)
  const at = useVenueClock(venue)
  const columns: TableColumn<RentalBooking>[] = [
    {
      id: 'item',
      label: t('rentals.item', 'What is rented'),
      width: 170,
      grow: 1,
      stays: true,
      cell: (booking) => (
        <Link to={addressOf(booking)} className="truncate font-medium">
          {nameOf(booking)}
        </Link>
      ),
    },
    { id: 'notes', label: t('notes', 'Notes'), width: 180, grow: 2, cell: ({ notes }) => notes ?? '—' },
    { id: 'from', label: t('rentals.from', 'From'), width: 170, cell: ({ start_datetime }) => at(start_datetime) },
    { id: 'to', label: t('rentals.to', 'To'), width: 170, stays: true, cell: ({ end_datetime }) => at(end_datetime) },
    { id: 'status', label: t('state', 'Status'), width: 150, cell: ({ status }) => <RentalStatus status={status} /> },
    {
      id: 'total',
      label: t('total', 'Total'),
      width: 110,
      isEnd: true,
      stays: true,
      cell: (booking) => <span className="font-medium">{money(booking)}</span>,
    },
  ]
  const opened = query.data?.find(({ id }) => id === params.get('booking'))
  return (
    <>
      <FilterBar>
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('show', 'Show')}
          value={isOver ? 'past' : 'current'}
          onChange={(next) => setParams(next === 'past' ? { show: next } : {}, { replace: true })}
          options={[
            { value: 'current', label: t('rentals.current', 'Booked and out') },
            { value: 'past', label: t('rentals.past', 'Past') },
          ]}
        />
      </FilterBar>
      <QueryView
        query={query}
        errorTitle={t('rentals.bookingsFailed', 'The bookings could not be loaded')}
        empty={
          <EmptyState
            icon={CalendarDays}
            title={isOver ? t('rentals.noPast', 'No past bookings') : t('rentals.noBookings', 'Nothing is rented out')}
            actions={
              mayEdit &&
              !isOver && (
                <Button variant="primary" onClick={onNew}>
                  {t('rentals.newBooking', 'New booking')}
                </Button>
              )
            }
          />
        }
      >
        {(bookings) => (
          <DataTable
            label={t('rentals.bookings', 'Bookings')}
            rows={bookings}
            columns={columns}
            nameOf={nameOf}
            openId={opened?.id}
            listRow={(booking) => ({
              href: addressOf(booking),
              title: nameOf(booking),
              end: money(booking),
              detail: `${at(booking.start_datetime)} – ${at(booking.end_datetime)}`,
              badge: <RentalStatus status={booking.status} />,
            })}
          />
        )}
      </QueryView>
      {opened && (
        <BookingSheet
          key={opened.id}
          venue={venue}
          booking={opened}
          mayEdit={mayEdit}
          onClose={() => setParams(show, { replace: true })}
        />
      )}
    </>
  )
}
