import { Check, Circle, type LucideIcon, Phone, PhoneCall, PhoneMissed, SkipForward } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { Button } from '~/shared/ui/Button'
import { scrollingBox } from '~/shared/ui/scrollingBox'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { dialQueueStatus, type DialQueueStatus } from './dialQueue'
import type { DialQueue } from './useDialQueue'

const icons: Record<DialQueueStatus, [LucideIcon, color: string]> = {
  pending: [Circle, 'text-muted-foreground'],
  dialing: [Phone, 'animate-skeleton text-blue-text'],
  connected: [PhoneCall, 'text-green-text'],
  completed: [Check, 'text-primary-text'],
  skipped: [SkipForward, 'text-muted-foreground'],
  failed: [PhoneMissed, 'text-red-text'],
}

const rowHeight = 36

/** How far one is with somebody of the list. */
export function dialQueueStatusIcon(status: DialQueueStatus, label: string) {
  const [Icon, color] = icons[status]
  return <Icon size={16} className={`shrink-0 ${color}`} aria-label={label} />
}

/** The people whom one calls one after the other, on top of the phone. */
export function DialQueueList({ queue }: { queue: DialQueue }) {
  const { t } = useTranslation('calls')
  const { entries, left, next } = queue
  const list = useRef<HTMLOListElement>(null)
  const { first, end, style } = useRowsInView({ scroller: list, count: entries.length, rowHeight })
  const nextRow = entries.findIndex(({ id }) => id === next?.id)
  // Whoever comes next is in view, however long the list is.
  useEffect(() => {
    if (!list.current || nextRow < 0) return
    const box = scrollingBox(list.current)
    const top = list.current.getBoundingClientRect().top - box.getBoundingClientRect().top + nextRow * rowHeight
    if (top < 0 || top + rowHeight > box.clientHeight) box.scrollTop += top - (box.clientHeight - rowHeight) / 2
  }, [nextRow])
  const words: Record<DialQueueStatus, string> = {
    pending: t('queue.pending', 'To call'),
    dialing: t('status.ringing', 'Ringing'),
    connected: t('status.inProgress', 'In progress'),
    completed: t('queue.completed', 'Talked with'),
    skipped: t('queue.skipped', 'Skipped'),
    failed: t('queue.notReached', 'Not reached'),
  }
  return (
    <>
      <div className="flex items-center gap-2 px-4 pt-3 pb-1">
        <h3 className="flex-1 text-xs text-muted-foreground">
          {t('queue.left', {
            defaultValue_one: 'Your list · 1 to call',
            defaultValue_other: 'Your list · {{count}} to call',
            count: left,
          })}
        </h3>
        <Button size="xs" variant="ghost" loading={false} onClick={queue.end}>
          {t('queue.end', 'End list')}
        </Button>
      </div>
      <ol ref={list} style={style}>
        {entries.slice(first, end).map((entry) => {
          const status = dialQueueStatus(entry)
          return (
            <li
              key={entry.id}
              aria-current={entry.id === next?.id ? 'step' : undefined}
              className="flex h-9 items-center gap-3 px-4 text-sm aria-[current]:bg-primary-soft aria-[current]:font-medium"
            >
              {dialQueueStatusIcon(status, words[status])}
              <bdi className={status === 'pending' ? 'truncate' : 'truncate text-muted-foreground'}>
                {entry.name ?? formatPhoneForDisplay(entry.phone)}
              </bdi>
            </li>
          )
        })}
      </ol>
    </>
  )
}
