import { useQuery } from '@tanstack/react-query'
import { clockOf, holdsTable, reservationsQuery } from '~/modules/retail/services/reservationsData'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { TextLink } from '~/shared/ui/TextLink'
import { ReservationStatus } from '~/modules/retail/services/ReservationStatus'
import { QueryView } from '~/shared/ui/QueryView'

const most = 6

/** Who comes today. */
export function TodaysReservations({ venue }: { venue: Venue }) {
  const { t } = useTranslation('shop')
  const query = useQuery(reservationsQuery(venue, useVenueToday(venue)))
  return (
    <Card title={t('overview.reservations', 'Reservations today')}>
      <QueryView query={query} size="panel">
        {(all) => {
          const coming = all.filter(({ status }) => holdsTable(status))
          const guests = coming.reduce((sum, { party_size }) => sum + party_size, 0)
          return (
            <div className="px-4 pb-3 text-sm">
              <p className="text-muted-foreground">
                {coming.length === 0
                  ? t('overview.noReservations', 'No tables are booked')
                  : t('overview.guests', '{{count}} guests are coming', {
                      count: guests,
                      defaultValue_one: '{{count}} guest is coming',
                    })}
              </p>
              <ul>
                {coming.slice(0, most).map(({ id, reservation_time, guest_name, party_size, status, table }) => (
                  <li key={id} className="flex min-h-9 items-center gap-3">
                    <span className="tnum font-medium">{clockOf(reservation_time)}</span>
                    <span className="min-w-0 flex-1 gap-3 max-sm:py-1 sm:flex">
                      <span className="block min-w-0 flex-1 truncate">{guest_name}</span>
                      <span className="block text-muted-foreground max-sm:text-xs">
                        {[party_size, table?.name].filter(Boolean).join(' · ')}
                      </span>
                    </span>
                    <ReservationStatus status={status} />
                  </li>
                ))}
              </ul>
              <TextLink isStrong to="/retail/reservations">
                {coming.length > most
                  ? t('overview.allReservations', 'All {{count}}', { count: coming.length })
                  : t('overview.toReservations', 'Open reservations')}
              </TextLink>
            </div>
          )
        }}
      </QueryView>
    </Card>
  )
}
