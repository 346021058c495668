import { useState } from 'react'
import { FreeTimes } from '~/modules/calendar/services/freeTimes/FreeTimes'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useFreeTimes } from '~/modules/calendar/services/freeTimes/useFreeTimes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

type Props = {
  typeId: string
  movedId: string | null
  isSending: boolean
  onPropose: (slot: Slot) => void
  onCancel: () => void
}

/** Another time for what somebody has booked, among those that are free. */
export function ProposeFreeTime({ typeId, movedId, isSending, onPropose, onCancel }: Props) {
  const { t } = useTranslation('comms')
  const times = useFreeTimes(typeId, { movedId })
  const [chosen, setChosen] = useState<Slot>()
  return (
    <div className="grid gap-5">
      <FreeTimes times={times} chosen={chosen} onChoose={setChosen} />
      <div className="flex justify-end gap-2">
        <Button size="lg" variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button
          size="lg"
          variant="primary"
          disabled={!chosen}
          loading={isSending}
          onClick={() => chosen && onPropose(chosen)}
        >
          {t('calendar.propose', 'Propose')}
        </Button>
      </div>
    </div>
  )
}
