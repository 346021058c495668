import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday, zoneOf } from '~/modules/retail/services/venueDay'
import { dateToZonedWallTime, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeBackendError } from '~/packages/db/backendError'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeExactly } from '~/shared/ui/money'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TimeField } from '~/shared/ui/TimeField'
import { rentalDays } from './rentals'
import { nameOfRented, rentalItemsQuery, type RentalBooking } from './rentalsData'
import { useRentalActs } from './useRentalActs'

type Props = { venue: Venue; booking?: RentalBooking; onClose: () => void }

type Filled = {
  itemId: string | null
  startDate: string | null
  startTime: string | null
  endDate: string | null
  endTime: string | null
  deposit: number | null
  notes: string
}

/** Hires something out for some days, or changes when. */
export function BookingDialog({ venue, booking, onClose }: Props) {
  const { t, i18n } = useTranslation('shop')
  const zone = zoneOf(venue)
  const today = useVenueToday(venue)
  const { data: items = [] } = useQuery(rentalItemsQuery(venue))
  const { book } = useRentalActs(venue)
  const [id] = useState(() => booking?.id ?? crypto.randomUUID())
  const start = booking && dateToZonedWallTime(booking.start_datetime, zone)
  const end = booking && dateToZonedWallTime(booking.end_datetime, zone)
  const instant = (date: string | null, time: string | null) => zonedWallTimeToDate(date ?? '', time ?? '00:00', zone)
  const onWall = (date: string, time: string | null) => zonedWallTimeToDate(date, time ?? '00:00', 'UTC')
  const daysOf = ({ startDate, startTime, endDate, endTime }: Filled) =>
    startDate && endDate ? rentalDays(onWall(startDate, startTime), onWall(endDate, endTime)) : 0
  const form = useForm<Filled>(
    {
      itemId: booking?.rental_item_id ?? null,
      startDate: start?.date ?? today,
      startTime: start?.time ?? '09:00',
      endDate: end?.date ?? null,
      endTime: end?.time ?? '17:00',
      deposit: booking?.deposit_amount ?? null,
      notes: booking?.notes ?? '',
    },
    (values) => ({
      startDate: !values.startDate && t('rentals.dayless', 'Choose a day'),
      endDate:
        (!values.endDate && t('rentals.dayless', 'Choose a day')) ||
        (daysOf(values) === 0 && t('rentals.backwards', 'This is before the start')),
    }),
  )
  const { values, change } = form
  const money = (sum: number) => writeExactly(sum, venue.currency, i18n.language)
  const item = items.find((one) => one.id === values.itemId)
  const depositOf = (itemId: string | null) => items.find((one) => one.id === itemId)?.deposit_amount ?? null
  const options = items.map(({ id: value, name, price_per_day }) => ({
    value,
    label: name,
    note: price_per_day === null ? undefined : money(price_per_day),
  }))
  // What is no longer hired out stays in the bookings that it has.
  const former = booking?.rental_item_id
  if (former && items.every((one) => one.id !== former)) {
    options.push({ value: former, label: nameOfRented(booking) ?? '—', note: undefined })
  }
  const days = daysOf(values)
  // What was agreed stays, whatever the item costs by now.
  const times = ['itemId', 'startDate', 'startTime', 'endDate', 'endTime'] as const
  const agreed = booking && times.every((name) => values[name] === form.first[name]) ? booking : undefined
  const refusal = book.error ? reasonOf(book.error) : undefined
  const isAboutItem = normalizeBackendError(book.error).hint === 'item'
  const save = () => {
    if (!form.check()) return
    const { itemId, deposit, notes } = values
    const from = instant(values.startDate, values.startTime)
    const to = instant(values.endDate, values.endTime)
    book.mutate({ id, form: { itemId, start: from, end: to, deposit, notes } }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={booking ? t('rentals.editBooking', 'Edit booking') : t('rentals.newBooking', 'New booking')}
      onClose={onClose}
      action={{
        label: booking ? t('save', 'Save') : t('rentals.book', 'Create booking'),
        onClick: save,
        loading: book.isPending,
      }}
      footer={
        item &&
        days > 0 && (
          <span className="tnum text-sm">
            <span className="text-muted-foreground">
              {t('rentals.days', '{{count}} days', { count: days, defaultValue_one: '{{count}} day' })}
              {agreed ? ' = ' : ` × ${money(item.price_per_day ?? 0)} = `}
            </span>
            <span className="font-semibold">{money(agreed?.total ?? days * (item.price_per_day ?? 0))}</span>
          </span>
        )
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <Select
            label={t('rentals.item', 'What is rented')}
            options={options}
            value={values.itemId}
            onChange={(itemId) =>
              change({ itemId, ...(values.deposit === depositOf(values.itemId) && { deposit: depositOf(itemId) }) })
            }
            problem={isAboutItem ? refusal : undefined}
          />
        </div>
        <DatePicker
          label={t('rentals.from', 'From')}
          required
          {...form.field('startDate')}
          onChange={(startDate) =>
            change((now) => ({
              startDate,
              endDate: now.endDate && startDate && now.endDate < startDate ? startDate : now.endDate,
            }))
          }
        />
        <TimeField label={t('rentals.fromTime', 'Handed out at')} {...form.field('startTime')} />
        <DatePicker
          label={t('rentals.to', 'To')}
          required
          min={values.startDate ?? undefined}
          {...form.field('endDate')}
        />
        <TimeField label={t('rentals.toTime', 'Back at')} {...form.field('endTime')} />
        <MoneyField
          label={t('rentals.deposit', 'Deposit')}
          currency={venue.currency}
          min={0}
          {...form.field('deposit')}
        />
        <div className="sm:col-span-2">
          <Textarea
            label={t('notes', 'Notes')}
            help={t('rentals.notesHelp', 'Who rents it, and how to reach them')}
            rows={2}
            {...form.field('notes')}
            problem={refusal && !isAboutItem ? refusal : undefined}
          />
        </div>
      </div>
    </Dialog>
  )
}
