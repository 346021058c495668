import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { clockOf, freeTables, reservationsQuery, type Reservation } from '~/modules/retail/services/reservationsData'
import { PhoneCheck } from '~/modules/retail/services/sms/PhoneCheck'
import { tablesQuery } from '~/modules/retail/services/tablesData'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'

type Props = {
  venue: Venue
  day: string
  /** Absent for a new one. */
  reservation?: Reservation
  /** Told the day for which somebody is booked now. */
  onBooked?: (day: string) => void
  onClose: () => void
}

/** A booking by hand. Only tables that are free at its time are offered. */
export function ReservationDialog({ venue, day, reservation, onBooked, onClose }: Props) {
  const { t } = useTranslation('reservations')
  const refresh = useTableRefresh()
  const [id] = useState(() => reservation?.id ?? crypto.randomUUID())
  const [first] = useState({
    guest_name: reservation?.guest_name ?? '',
    phone: reservation?.phone ?? '',
    party_size: (reservation?.party_size ?? 2) as number | null,
    reservation_date: (reservation?.reservation_date ?? day) as string | null,
    reservation_time: (reservation ? clockOf(reservation.reservation_time) : '19:00') as string | null,
    table_id: reservation?.table_id ?? '',
    notes: reservation?.notes ?? '',
  })
  const form = useForm(first, ({ guest_name, party_size, reservation_date, reservation_time }) => ({
    guest_name: !guest_name.trim() && t('nameless', 'Enter a name'),
    party_size: !party_size && t('partyless', 'Enter how many people are coming'),
    reservation_date: !reservation_date && t('dayless', 'Choose a day'),
    reservation_time: !reservation_time && t('timeless', 'Choose a time'),
  }))
  const { values, field, change } = form
  const { data: tables = [] } = useQuery(tablesQuery(venue.workspace_id, venue.id))
  const { data: booked = [] } = useQuery(reservationsQuery(venue, values.reservation_date ?? day))
  const free = freeTables(tables, booked, {
    time: values.reservation_time ?? '00:00',
    party: values.party_size ?? 1,
    own: id,
  })
  // Its own table stays until the booking moves, whatever is known of the others.
  const isAsBegun = (['table_id', 'party_size', 'reservation_date', 'reservation_time'] as const).every(
    (name) => values[name] === first[name],
  )
  const own = isAsBegun ? reservation?.table : null
  const table = free.find((one) => one.id === values.table_id) ?? own
  const save = useMutation({
    mutationFn: async () => {
      const rowOf = (form: typeof first, table_id: string | null) => {
        const { party_size, reservation_date, reservation_time, guest_name, ...rest } = writtenValues(form)
        return {
          ...rest,
          table_id,
          guest_name: guest_name ?? '',
          party_size: party_size ?? 1,
          reservation_date: reservation_date ?? day,
          reservation_time: reservation_time ?? '19:00',
        }
      }
      const row = rowOf(values, table?.id ?? null)
      if (reservation) await changeRow('epos_reservations', id, changesOf(row, rowOf(first, first.table_id || null)))
      else {
        // The same id books once, however often it is sent.
        const { error } = await backendClient
          .from('epos_reservations')
          .upsert({ ...row, id, venue_id: venue.id, workspace_id: venue.workspace_id }, { ignoreDuplicates: true })
        if (error) throw error
      }
      await refresh('epos_reservations', 'epos_tables')
    },
    onSuccess: () => {
      onBooked?.(values.reservation_date ?? day)
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'The booking could not be saved') },
  })
  return (
    <Dialog
      title={reservation ? t('edit', 'Change booking') : t('new', 'New booking')}
      onClose={onClose}
      action={{
        label: reservation ? t('save', 'Save') : t('add', 'Add booking'),
        onClick: () => form.check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('guest', 'Guest')} required {...field('guest_name')} />
        <PhoneField label={t('phoneNumber', 'Phone')} {...field('phone')} />
        <div className="empty:hidden sm:col-span-2">{values.phone.trim() && <PhoneCheck phone={values.phone} />}</div>
        <NumberField label={t('party', 'How many')} required min={1} max={500} decimals={0} {...field('party_size')} />
        <DatePicker label={t('day', 'Day')} required {...field('reservation_date')} />
        <TimeField label={t('time', 'Time')} required {...field('reservation_time')} />
        <Select
          label={t('table', 'Table')}
          options={[
            { value: '', label: t('noTable', 'No table') },
            ...(own && !free.some(({ id: one }) => one === own.id) ? [{ value: own.id, label: own.name }] : []),
            ...free.map((one) => ({
              value: one.id,
              label: `${one.name} · ${t('seats', '{{count}} seats', { count: one.capacity })}`,
            })),
          ]}
          value={table?.id ?? ''}
          onChange={(table_id) => change({ table_id })}
        />
        <div className="sm:col-span-2">
          <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
        </div>
      </div>
    </Dialog>
  )
}
