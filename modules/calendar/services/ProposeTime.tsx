import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone, dateToZonedWallTime, zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { TimeField } from '~/shared/ui/TimeField'

type Props = {
  /** The time that does not suit. */
  start: string
  end: string
  isSending: boolean
  onPropose: (start: Date, end: Date) => void
  onCancel: () => void
}

/** Another time for an event, as long as the one before. */
export function ProposeTime({ start, end, isSending, onPropose, onCancel }: Props) {
  const { t } = useTranslation('comms')
  const zone = browserZone()
  const [wall, setWall] = useState<{ date: string | null; time: string | null }>(() => dateToZonedWallTime(start, zone))
  const { date, time } = wall
  const begin = date && time ? zonedWallTimeToDate(date, time, zone) : undefined
  const isOther = begin !== undefined && begin.getTime() !== Date.parse(start)
  return (
    <div className="grid gap-3">
      <div className="flex gap-2">
        <div className="min-w-0 flex-1">
          <DatePicker
            label={t('calendar.day', 'Day')}
            required
            value={date}
            onChange={(next) => setWall({ ...wall, date: next })}
          />
        </div>
        <div className="w-28 shrink-0">
          <TimeField
            label={t('calendar.from', 'From')}
            value={time}
            onChange={(next) => setWall({ ...wall, time: next })}
          />
        </div>
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={!isOther}
          loading={isSending}
          onClick={() => begin && onPropose(begin, new Date(begin.getTime() + Date.parse(end) - Date.parse(start)))}
        >
          {t('calendar.propose', 'Propose')}
        </Button>
      </div>
    </div>
  )
}
