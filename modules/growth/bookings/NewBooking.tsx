import { useState } from 'react'
import { FreeTimes } from '~/modules/calendar/services/freeTimes/FreeTimes'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useFreeTimes } from '~/modules/calendar/services/freeTimes/useFreeTimes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import { PhoneField } from '~/shared/people/PhoneField'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { BookingType } from './bookingsData'
import { useBookForCustomer } from './useBookForCustomer'

/** Nobody has this as their id. */
const notYetThere = 'new'

type Props = { types: BookingType[]; onClose: () => void }

/** Books for a customer who has called, or stands at the desk. */
export function NewBooking({ types, onClose }: Props) {
  const { t } = useTranslation('bookings')
  const book = useBookForCustomer()
  const [id] = useState(() => crypto.randomUUID())
  const { values, change, field, check } = useForm(
    {
      typeId: types[0]?.id ?? '',
      contact: null as Option | null,
      email: '',
      phone: '',
      notes: '',
      slot: null as Slot | null,
    },
    ({ contact, email, slot }) => ({
      contact: !contact && t('nobody', 'Choose who comes'),
      email: Boolean(email.trim()) && !isEmail(email.trim()) && t('wrongEmail', 'Check the email address'),
      slot: !slot && t('meet:chooseTime', 'Choose a time'),
    }),
  )
  const { typeId, contact, slot } = values
  const isNew = contact?.value === notYetThere
  const save = () => {
    if (!check() || !contact || !slot) return
    const { email, phone, notes } = values
    const person = isNew ? { name: contact.label, email, phone } : contact.value
    book.mutate({ id, bookingTypeId: typeId, person, start: slot.start, notes }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="lg"
      title={t('newBooking', 'New Booking')}
      action={{ label: t('meet:book', 'Book'), onClick: save, loading: book.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <ContactPicker
          {...field('contact')}
          required
          label={t('guest', 'Guest')}
          onCreate={(name) => change({ contact: { value: notYetThere, label: name, face: {} } })}
        />
        <Select
          label={t('types.name', 'What is booked')}
          options={types.map((type) => ({ value: type.id, label: type.name }))}
          value={typeId}
          onChange={(next) => change({ typeId: next, slot: null })}
        />
        {isNew && (
          <>
            <TextField {...field('email')} type="email" label={t('meet:email', 'Email')} />
            <PhoneField {...field('phone')} label={t('meet:phone', 'Phone')} />
          </>
        )}
        <div className="grid gap-2 sm:col-span-2">
          <TimesOfType key={typeId} typeId={typeId} chosen={slot} onChoose={(next) => change({ slot: next })} />
          {field('slot').problem && <Problem>{field('slot').problem}</Problem>}
        </div>
        <div className="sm:col-span-2">
          <Textarea {...field('notes')} rows={2} label={t('notes', 'What is it about?')} />
        </div>
      </div>
    </Dialog>
  )
}

type TimesProps = { typeId: string; movedId?: string; chosen: Slot | null; onChoose: (slot: Slot) => void }

export function TimesOfType({ typeId, movedId, chosen, onChoose }: TimesProps) {
  return <FreeTimes times={useFreeTimes(typeId, { movedId })} chosen={chosen ?? undefined} onChoose={onChoose} />
}
