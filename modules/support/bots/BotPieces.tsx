import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type StatProps = { icon: LucideIcon; label: string; value: number }

/** One figure in a row. */
export function BotStatTile({ icon: Icon, label, value }: StatProps) {
  const { i18n } = useTranslation()
  return (
    <span className="flex items-center gap-1.5 text-sm text-muted-foreground" title={label}>
      <Icon size={14} aria-hidden />
      <span className="tnum">{value.toLocaleString(i18n.language)}</span>
      <span className="sr-only">{label}</span>
    </span>
  )
}

type KpiProps = StatProps & { hint?: string; color: Tone }

/** One figure that matters, with what it says. */
export function KpiCard({ icon: Icon, label, value, hint, color }: KpiProps) {
  const { i18n } = useTranslation()
  return (
    <div className="min-w-0 rounded-lg border bg-card p-4">
      <dt className="flex items-center gap-2 text-xs text-muted-foreground">
        <span className={`flex size-6 items-center justify-center rounded-md ${toneClasses[color].soft}`}>
          <Icon size={14} aria-hidden />
        </span>
        {label}
      </dt>
      <dd className="heading tnum mt-2 text-2xl">{value.toLocaleString(i18n.language)}</dd>
      {hint && <dd className="text-xs text-muted-foreground">{hint}</dd>}
    </div>
  )
}

const [width, height] = [600, 60]

/** Days as a line that stands on nothing, stretched to its place. */
export function BotTrendLine({ data, label }: { data: number[]; label: string }) {
  if (data.length === 0) return null
  const top = Math.max(...data, 1)
  const step = width / Math.max(data.length - 1, 1)
  const points = data.map((value, index) => `${index * step},${height - (value / top) * height}`).join(' ')
  return (
    <svg
      role="img"
      aria-label={label}
      viewBox={`0 -2 ${width} ${height + 4}`}
      preserveAspectRatio="none"
      className="h-16 w-full text-chart-1"
    >
      <polyline points={points} fill="none" stroke="currentColor" strokeWidth="2" vectorEffect="non-scaling-stroke" />
    </svg>
  )
}
