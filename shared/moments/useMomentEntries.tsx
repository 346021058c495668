import { CalendarClock } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { AskedMoment } from './MomentDialog'
import { buildReminderPresets } from './moments'

const MomentDialog = promptPart(() => import('./MomentDialog').then((file) => file.MomentDialog))

/**
 * The entries of a menu that puts something off: the usual times, and any other. `dialog` belongs beside the menu, which
 * closes before it opens.
 */
export function useMomentEntries(): {
  entriesFor: (words: Omit<AskedMoment, 'first'> & { first?: Date }) => MenuEntry[]
  dialog: ReactNode
} {
  const { t, i18n } = useTranslation('comms')
  const [asked, ask] = useState<AskedMoment>()
  const names = {
    laterToday: t('moment.laterToday', 'Later today'),
    inOneHour: t('moment.inOneHour', 'In 1 hour'),
    tomorrowMorning: t('moment.tomorrowMorning', 'Tomorrow morning'),
    tomorrowAfternoon: t('moment.tomorrowAfternoon', 'Tomorrow afternoon'),
    mondayMorning: t('moment.mondayMorning', 'Monday morning'),
  }
  return {
    entriesFor: (words) => {
      const format = new Intl.DateTimeFormat(i18n.language, {
        weekday: 'short',
        day: 'numeric',
        month: 'short',
        hour: 'numeric',
        minute: '2-digit',
      })
      const presets = buildReminderPresets(new Date())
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
