import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useShareFormat } from './useEquity'

type Props = { label: string; percent: number; count: number; color: string }

/** One line of who owns what, for narrow screens. */
export function OwnershipBar({ label, percent, count, color }: Props) {
  const { t } = useTranslation('equity')
  const format = useShareFormat()
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-1.5">
      <div className="flex items-baseline gap-2">
        <span className="min-w-0 flex-1 truncate font-medium">{label}</span>
        <span className="tnum font-medium">{format.percent(percent)}</span>
      </div>
      <div className="h-1.5 overflow-hidden rounded-full bg-muted">
        <div className="h-full rounded-full" style={{ width: `${Math.min(percent, 100)}%`, background: color }} />
      </div>
      <span className="tnum text-xs text-muted-foreground">
        {t('shareCount', {
          defaultValue_one: '{{number}} share',
          defaultValue_other: '{{number}} shares',
          count,
          number: format.count(count),
        })}
      </span>
    </div>
  )
}
