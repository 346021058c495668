import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useForm } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AppointmentTimeField } from './AppointmentTimeField'
import { createBooking } from './createBooking'

const typesQuery = (workspaceId: string) =>
  backendQuery(['shop-booking-types', workspaceId], () =>
    backendClient
      .from('hub_booking_types')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .eq('is_active', true)
      .order('name'),
  )

/** Where the company also gives out people's time, such as for a course: the way to book it for a guest. */
export function AppointmentButton({ venue }: { venue: Venue }) {
  const { t } = useTranslation('reservations')
  const [isOpen, setOpen] = useState(false)
  const { data: types = [] } = useQuery(typesQuery(venue.workspace_id))
  if (types.length === 0) return null
  return (
    <>
      <Button onClick={() => setOpen(true)}>{t('appointment.new', 'Appointment')}</Button>
      {isOpen && <AppointmentDialog types={types} onClose={() => setOpen(false)} />}
    </>
  )
}

function AppointmentDialog({ types, onClose }: { types: { id: string; name: string }[]; onClose: () => void }) {
  const { t } = useTranslation('reservations')
  const form = useForm(
    {
      type: types[0]?.id ?? '',
      date: null as string | null,
      time: null as string | null,
      name: '',
      email: '',
      phone: '',
      notes: '',
    },
    ({ date, time, name, email }) => ({
      date: !date && t('dayless', 'Choose a day'),
      time: !time && t('timeless', 'Choose a time'),
      name: !name.trim() && t('nameless', 'Enter a name'),
      email: !isEmail(email.trim()) && t('emailless', 'Enter an email address'),
    }),
  )
  const { values, field, change } = form
  const book = useMutation({
    mutationFn: () => createBooking(values),
    onSuccess: () => {
      showToast({
        title: t('appointment.done', 'Appointment booked'),
        text: t('appointment.mailed', 'The guest gets an email with the time'),
      })
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'The booking could not be saved') },
  })
  return (
    <Dialog
      title={t('appointment.title', 'Book an appointment')}
      onClose={onClose}
      action={{
        label: t('appointment.book', 'Book'),
        onClick: () => form.check() && book.mutate(),
        loading: book.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <Select
            label={t('appointment.type', 'What for')}
            options={types.map(({ id, name }) => ({ value: id, label: name }))}
            {...field('type')}
            onChange={(type) => change({ type, time: null })}
          />
        </div>
        <DatePicker
          label={t('day', 'Day')}
          required
          {...field('date')}
          onChange={(date) => change({ date, time: null })}
        />
        <AppointmentTimeField type={values.type} date={values.date} {...field('time')} />
        <TextField label={t('guest', 'Guest')} required {...field('name')} />
        <TextField type="email" label={t('email', 'Email')} required {...field('email')} />
        <PhoneField label={t('phoneNumber', 'Phone')} {...field('phone')} />
        <div className="sm:col-span-2">
          <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
        </div>
      </div>
    </Dialog>
  )
}
