import { useQuery } from '@tanstack/react-query'
import { CalendarX, Pencil } from 'lucide-react'
import { useState } from 'react'
import {
  clockOf,
  reservationsQuery,
  reservationStatuses,
  type Reservation,
} from '~/modules/retail/services/reservationsData'
import { ReservationStatus } from '~/modules/retail/services/ReservationStatus'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { ReservationDialog } from './ReservationDialog'
import { useReservationChange } from './useReservationChange'

/** The bookings of a day in their order, each to be changed in its place. */
export function DayList({ venue, day, maySell }: { venue: Venue; day: string; maySell: boolean }) {
  const { t } = useTranslation('reservations')
  const query = useQuery(reservationsQuery(venue, day))
  const [edited, setEdited] = useState<Reservation>()
  const change = useReservationChange()
  const wordsOf = (status: string) => {
    const known = reservationStatuses[status]
    return known ? t(known.label.key, known.label.english) : status
  }
  return (
    <>
      {edited && (
        <ReservationDialog venue={venue} day={day} reservation={edited} onClose={() => setEdited(undefined)} />
      )}
      <QueryView query={query} errorTitle={t('failed', 'The bookings could not be loaded')}>
        {(reservations) =>
          reservations.length === 0 ? (
            <EmptyState
              icon={CalendarX}
              title={t('none', 'No bookings on this day')}
              text={t('noneText', 'Guests book online, or you do it for them here')}
            />
          ) : (
            <ul className="divide-y rounded-lg border bg-card">
              {reservations.map((one) => {
                const isOver = ['cancelled', 'no_show', 'completed'].includes(one.status)
                return (
                  <li key={one.id} className="flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-2.5 text-sm">
                    <span className={classes('heading tnum w-14 text-lg', isOver && 'text-muted-foreground')}>
                      {clockOf(one.reservation_time)}
                    </span>
                    <div className="min-w-40 flex-1">
                      <p className={classes('font-medium wrap-anywhere', one.status === 'cancelled' && 'line-through')}>
                        {one.guest_name}
                      </p>
                      <p className="text-muted-foreground">
                        {[
                          t('guests', '{{count}} guests', {
                            count: one.party_size,
                            defaultValue_one: '{{count}} guest',
                          }),
                          one.table?.name ?? t('noTable', 'No table'),
                          one.phone,
                        ]
                          .filter(Boolean)
                          .join(' · ')}
                      </p>
                      {one.notes && <p className="wrap-anywhere text-muted-foreground">{one.notes}</p>}
                    </div>
                    {maySell ? (
                      <>
                        <div className="w-36">
                          <Select
                            hideLabel
                            size="sm"
                            label={t('statusOf', 'Status of {{name}}', { name: one.guest_name })}
                            options={Object.keys(reservationStatuses).map((value) => ({
                              value,
                              label: wordsOf(value),
                            }))}
                            value={one.status}
                            onChange={(status) => change.mutate({ id: one.id, values: { status } })}
                          />
                        </div>
                        <IconButton
                          icon={Pencil}
                          size="sm"
                          label={t('editOf', 'Change the booking of {{name}}', { name: one.guest_name })}
                          onClick={() => setEdited(one)}
                        />
                      </>
                    ) : (
                      <ReservationStatus status={one.status} />
                    )}
                  </li>
                )
              })}
            </ul>
          )
        }
      </QueryView>
    </>
  )
}
