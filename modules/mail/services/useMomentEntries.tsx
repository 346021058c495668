import { CalendarClock } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { DatePicker } from '~/shared/ui/DatePicker'
import { dateOf, dayOf } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useToday } from '~/shared/ui/useToday'
import { TimeField } from '~/shared/ui/TimeField'
import { snoozePresets } from './moments'

type Asked = { title: string; action: string; first: Date; onChoose: (date: Date) => void }

const two = (part: number) => String(part).padStart(2, '0')

/** A day and a time, chosen in a dialog. */
function MomentDialog({ title, action, first, onChoose, onClose }: Asked & { onClose: () => void }) {
  const { t } = useTranslation('comms')
  const [day, setDay] = useState<string | null>(dayOf(first))
  const [time, setTime] = useState<string | null>(`${two(first.getHours())}:${two(first.getMinutes())}`)
  const [hours = 0, minutes = 0] = (time ?? '').split(':').map(Number)
  const chosen = day && time ? dateOf(day) : undefined
  chosen?.setHours(hours, minutes)
  const [isLate, setLate] = useState(false)
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{
        label: action,
        disabled: !chosen,
        onClick: () => {
          if (!chosen || chosen.getTime() <= Date.now()) return setLate(true)
          onChoose(chosen)
          onClose()
        },
      }}
    >
      <div className="grid grid-cols-2 gap-4">
        <DatePicker label={t('moment.day', 'Day')} value={day} onChange={setDay} min={useToday()} required />
        <TimeField
          label={t('moment.time', 'Time')}
          value={time}
          onChange={(next) => {
            setTime(next)
            setLate(false)
          }}
          problem={isLate ? t('moment.past', 'This time is over') : undefined}
          required
        />
      </div>
    </Dialog>
  )
}

/**
 * The entries of a menu that puts something off: the usual times, and any other. `dialog` belongs beside the menu, which
 * closes before it opens.
 */
export function useMomentEntries(): {
  entriesFor: (words: Omit<Asked, 'first'> & { first?: Date }) => MenuEntry[]
  dialog: ReactNode
} {
  const { t, i18n } = useTranslation('comms')
  const [asked, ask] = useState<Asked>()
  const names = {
    laterToday: t('moment.laterToday', 'Later today'),
    inOneHour: t('moment.inOneHour', 'In 1 hour'),
    tomorrowMorning: t('moment.tomorrowMorning', 'Tomorrow morning'),
    tomorrowAfternoon: t('moment.tomorrowAfternoon', 'Tomorrow afternoon'),
    mondayMorning: t('moment.mondayMorning', 'Monday morning'),
  }
  const format = new Intl.DateTimeFormat(i18n.language, { weekday: 'short', hour: 'numeric', minute: '2-digit' })
  return {
    entriesFor: (words) => {
      const presets = snoozePresets(new Date())
      const first = words.first ?? presets.find(({ label }) => label === 'tomorrowMorning')?.date ?? new Date()
      return [
        ...presets.map(({ label, date }) => ({
          label: names[label],
          text: format.format(date),
          onSelect: () => words.onChoose(date),
        })),
        'line',
        {
          label: t('moment.other', 'Choose day and time'),
          icon: CalendarClock,
          onSelect: () => ask({ ...words, first }),
        },
      ]
    },
    dialog: asked && <MomentDialog {...asked} onClose={() => ask(undefined)} />,
  }
}
