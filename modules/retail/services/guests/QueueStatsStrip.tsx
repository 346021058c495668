import { BellRing, CheckCheck, Clock, UserCheck, UsersRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'

export type QueueStats = { waiting: number; called: number; ready: number; avgWaitMinutes: number; servedToday: number }

/** How the queue stands today, in five numbers. */
export function QueueStatsStrip({ stats }: { stats: QueueStats }) {
  const { t, i18n } = useTranslation('guests')
  const tiles = [
    { icon: UsersRound, value: `${stats.waiting}`, label: t('queue.waiting', 'Waiting'), look: 'text-amber-text' },
    { icon: BellRing, value: `${stats.called}`, label: t('queue.called', 'Called'), look: 'text-blue-text' },
    { icon: UserCheck, value: `${stats.ready}`, label: t('queue.ready', 'Ready'), look: 'text-green-text' },
    {
      icon: Clock,
      value: writeUnit(stats.avgWaitMinutes, 'minute', i18n.language),
      label: t('queue.average', 'Avg Wait'),
      look: 'text-muted-foreground',
    },
    {
      icon: CheckCheck,
      value: `${stats.servedToday}`,
      label: t('queue.served', 'Served Today'),
      look: 'text-muted-foreground',
    },
  ]
  return (
    <dl className="grid grid-cols-5 gap-1 text-center">
      {tiles.map(({ icon: Icon, value, label, look }) => (
        <div
          key={label}
          className="flex min-w-0 flex-col-reverse items-center justify-end gap-1 rounded-md bg-background px-1 py-3"
        >
          <dt className="text-xs leading-4 text-muted-foreground">{label}</dt>
          <dd className={`heading tnum flex flex-col items-center gap-1 text-xl ${look}`}>
            <Icon size={16} aria-hidden />
            {value}
          </dd>
        </div>
      ))}
    </dl>
  )
}
