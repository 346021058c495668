import { queryOptions, useQuery } from '@tanstack/react-query'
import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Select } from '~/shared/ui/Select'
import { TimeField } from '~/shared/ui/TimeField'

type Props = {
  type: string
  date: string | null
  value: string | null
  onChange: (time: string | null) => void
  problem?: string
}

/** The free times of a day, by the clock of this device. */
const timesQuery = (bookingTypeId: string, date: string | null) =>
  queryOptions({
    queryKey: ['shop-appointment-times', bookingTypeId, date],
    queryFn: async () => {
      const zone = browserZone()
      const { slots } = await callFunction('booking-availability', { bookingTypeId, date: date ?? '', timezone: zone })
      return slots.map(({ start }) => dateToZonedWallTime(start, zone).time)
    },
    enabled: date !== null,
    retry: false,
  })

/** When somebody has time on the chosen day. What guests can't book by themselves is typed. */
export function AppointmentTimeField({ type, date, value, onChange, problem }: Props) {
  const { t } = useTranslation('reservations')
  const { data: times, isError } = useQuery(timesQuery(type, date))
  const words = { label: t('time', 'Time'), required: true, problem }
  if (isError) return <TimeField {...words} value={value} onChange={onChange} />
  const isFull = times?.length === 0
  return (
    <Select
      {...words}
      help={isFull ? t('appointment.full', 'Nothing is free on this day. Choose another one') : undefined}
      disabled={!times || isFull}
      placeholder={date ? undefined : t('appointment.dayFirst', 'Choose a day first')}
      options={(times ?? []).map((time) => ({ value: time, label: time }))}
      value={value}
      onChange={onChange}
    />
  )
}
