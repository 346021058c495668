import { useState } from 'react'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { useBookingChanges } from './bookingsData'
import { TimesOfType } from './NewBooking'

type Props = {
  id: string
  typeId: string
  guest: string
  hasEmail: boolean
  /** When the guest would rather come. */
  wish: string | null
  onClose: () => void
}

/** Another time for what is booked, as agreed with the guest. */
export function MoveBooking({ id, typeId, guest, hasEmail, wish, onClose }: Props) {
  const { t, i18n } = useTranslation('bookings')
  const { move } = useBookingChanges()
  const [slot, setSlot] = useState<Slot | null>(null)
  const time = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
  return (
    <Dialog
      size="lg"
      title={t('moveTitle', 'Another time for {{name}}', { name: guest })}
      text={hasEmail ? t('moveText', 'They get an email with the new time.') : undefined}
      action={{
        label: t('move', 'Move booking'),
        onClick: () => slot && move.mutate({ id, start: slot.start, wish }, { onSuccess: onClose }),
        loading: move.isPending,
        disabled: !slot,
      }}
      onClose={onClose}
    >
      {wish && (
        <p className="mb-4 flex flex-wrap gap-x-1.5 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          <span>{guest}</span>
          <span>{t('comms:calendar.proposes', 'proposes {{time}}', { time: time.format(new Date(wish)) })}</span>
        </p>
      )}
      <TimesOfType typeId={typeId} movedId={id} chosen={slot} onChoose={setSlot} />
    </Dialog>
  )
}
