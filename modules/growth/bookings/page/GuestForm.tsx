import { useMutation } from '@tanstack/react-query'
import { ChevronLeft } from 'lucide-react'
import { useEffect, useState, type SubmitEvent } from 'react'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { readJson, tabText } from '~/packages/db/textStore'
import { useForm } from '~/shared/records/useForm'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { book, type Booked } from './openedPage'

type Props = {
  /** Of the company that is being met. */
  country: string | null | undefined
  access: LinkAccess
  slot: Slot
  /** They are called. */
  asksNumber: boolean
  /** "Thursday, May 14, 2026, 10:00 – 10:45" */
  when: string
  /** The same by the clock of the place, where it is another one. */
  there: string | undefined
  onBack: () => void
  onBooked: (slot: Booked) => void
  /** Somebody else was faster. */
  onTaken: () => void
}

const empty = { name: '', email: '', phone: '', notes: '' }
/** Of this visit: nobody types it twice. */
const typedKey = 'booking-guest'

const isTaken = (error: unknown) =>
  typeof error === 'object' && error !== null && 'status' in error && error.status === 409

/** Who books, and what they want to say before. What is typed stays while another time is chosen. */
export function GuestForm({ access, country, slot, asksNumber, when, there, onBack, onBooked, onTaken }: Props) {
  const { t } = useTranslation('meet')
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm(
    () => ({ ...empty, ...readJson<typeof empty>(tabText.get(typedKey)) }),
    ({ name, email, phone }) => ({
      phone:
        asksNumber && phone.replace(/\D/g, '').length < 5 && t('noPhone', 'Enter the number on which we can call you'),
      name: !name.trim() && t('nameless', 'Enter your name'),
      email: !isEmail(email.trim()) && t('noEmail', 'Enter your email address'),
    }),
  )
  useEffect(() => void tabText.set(typedKey, JSON.stringify(values)), [values])
  const send = useMutation({
    mutationFn: () => book(access, { ...values, id, start: slot.start }),
    onSuccess: onBooked,
    onError: (error) => isTaken(error) && onTaken(),
    meta: { tellsFailure: true },
  })
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (check()) send.mutate()
  }
  return (
    <form noValidate onSubmit={submit} className="grid content-start gap-4 px-5 py-6 md:px-8">
      <div>
        <span className="-ms-2.5">
          <Button variant="ghost" size="sm" icon={ChevronLeft} onClick={onBack}>
            {t('otherTime', 'Another time')}
          </Button>
        </span>
        <h2 className="mt-3 text-lg font-semibold">{when}</h2>
        <p className="mt-1 text-sm text-muted-foreground empty:hidden">{there}</p>
      </div>
      <TextField {...field('name')} required size="lg" label={t('name', 'Name')} autoComplete="name" />
      <TextField {...field('email')} required size="lg" type="email" label={t('email', 'Email')} autoComplete="email" />
      {asksNumber && (
        <PhoneInput
          {...field('phone')}
          countryCode={country}
          required
          size="lg"
          label={t('phone', 'Phone')}
          autoComplete="tel"
        />
      )}
      <Textarea {...field('notes')} label={t('notes', 'What is it about?')} />
      {send.isError && (
        <p role="alert" className="rounded-md bg-red-soft px-4 py-3 text-sm text-red-text">
          {t('notBooked', 'The time could not be booked. Try again.')}
        </p>
      )}
      <div>
        <Button type="submit" variant="primary" size="lg" loading={send.isPending}>
          {t('book', 'Book')}
        </Button>
      </div>
    </form>
  )
}
