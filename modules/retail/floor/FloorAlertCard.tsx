import { CircleAlert, Info, TriangleAlert, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useNow } from '~/shared/ui/useNow'
import type { FloorAlert } from './floorData'

type Props = { alert: FloorAlert; onAcknowledge: () => void; onTableClick: () => void }

const looks: Record<string, { icon: typeof Info; ground: string; color: string }> = {
  info: { icon: Info, ground: 'bg-blue-soft', color: 'text-blue-text' },
  warning: { icon: TriangleAlert, ground: 'bg-amber-soft', color: 'text-amber-text' },
  critical: { icon: CircleAlert, ground: 'bg-red-soft', color: 'text-red-text' },
}

/** "16 min ago". */
function writeAgo(since: string, now: Date, locale: string): string {
  const minutes = Math.max(0, Math.floor((now.getTime() - Date.parse(since)) / 60_000))
  const format = new Intl.RelativeTimeFormat(locale, { style: 'short' })
  return minutes < 60 ? format.format(-minutes, 'minute') : format.format(-Math.floor(minutes / 60), 'hour')
}

/** What somebody on the floor should know, until one of them has seen to it. */
export function FloorAlertCard({ alert, onAcknowledge, onTableClick }: Props) {
  const { t, i18n } = useTranslation('retail')
  const now = useNow()
  const [isLeaving, setLeaving] = useState(false)
  const { icon: Icon, ground, color } = looks[alert.severity] ?? looks.info!
  const messages: Record<string, string> = {
    food_ready: t('alert.foodReady', 'Food is ready to be served'),
    no_order: t('alert.noOrder', 'No order since the guests sat down'),
    order_late: t('alert.late', 'The guests wait too long for their order'),
    oversold: t('alert.oversold', 'More {{name}} sold than there was in stock', { name: alert.message }),
  }
  return (
    <article
      onAnimationEnd={() => isLeaving && onAcknowledge()}
      className={classes(
        'flex min-w-0 items-center gap-3 rounded-lg py-2 ps-3 pe-1.5 text-sm',
        isLeaving ? 'floor-alert-leave' : 'floor-alert-enter',
        ground,
      )}
    >
      <Icon size={18} className={classes('shrink-0', color)} aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{messages[alert.kind] ?? alert.message}</span>
        <span className="tnum block truncate text-xs text-muted-foreground">
          {alert.table_number && (
            <>
              <button type="button" onClick={onTableClick} className="font-medium text-foreground hover:underline">
                {t('tableNumber', 'Table {{number}}', { number: alert.table_number })}
              </button>
              {' • '}
            </>
          )}
          {writeAgo(alert.created_at, now, i18n.language)}
        </span>
      </span>
      <IconButton icon={X} label={t('alert.close', 'Done')} onClick={() => setLeaving(true)} />
    </article>
  )
}
