import { useState } from 'react'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { useBookingChanges } from './bookingsData'
import { TimesOfType } from './NewBooking'

type Props = { id: string; typeId: string; guest: string; hasEmail: boolean; onClose: () => void }

/** Another time for what is booked, as agreed with the guest. */
export function MoveBooking({ id, typeId, guest, hasEmail, onClose }: Props) {
  const { t } = useTranslation('bookings')
  const { move } = useBookingChanges()
  const [slot, setSlot] = useState<Slot | null>(null)
  return (
    <Dialog
      size="lg"
      title={t('moveTitle', 'Another time for {{name}}', { name: guest })}
      text={hasEmail ? t('moveText', 'They get an email with the new time.') : undefined}
      action={{
        label: t('move', 'Move booking'),
        onClick: () => slot && move.mutate({ id, start: slot.start }, { onSuccess: onClose }),
        loading: move.isPending,
        disabled: !slot,
      }}
      onClose={onClose}
    >
      <TimesOfType typeId={typeId} movedId={id} chosen={slot} onChoose={setSlot} />
    </Dialog>
  )
}
