import type { ReactNode } from 'react'

type Props = {
  icon: ReactNode
  label: string
  value: number
  /** The longest of the bars that stand together. */
  maximum: number
  secondary?: string
  badge?: string
}

/** One labelled bar. Where there is anything to compare with, even a small value shows. */
export function UsageBar({ icon, label, value, maximum, secondary, badge }: Props) {
  const share = maximum > 0 ? Math.max(2, (value / maximum) * 100) : 0
  return (
    <li className="px-4 py-2.5 text-sm">
      <div className="flex items-center gap-2.5">
        <span className="text-muted-foreground">{icon}</span>
        <span className="min-w-0 flex-1 truncate font-medium">{label}</span>
        {secondary && <span className="tnum text-xs whitespace-nowrap text-muted-foreground">{secondary}</span>}
        {badge && <span className="tnum min-w-16 text-end font-medium whitespace-nowrap">{badge}</span>}
      </div>
      <div className="mt-1.5 h-1.5 overflow-hidden rounded-full bg-muted">
        <div className="h-full rounded-full bg-chart-1" style={{ width: `${share}%` }} />
      </div>
    </li>
  )
}
