import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Color = 'red' | 'yellow' | 'green' | 'blue' | 'muted'

type Props = {
  title: string
  /** Undefined while it is being counted. */
  value: number | undefined
  icon: LucideIcon
  color: Color
  onClick: () => void
  isActive: boolean
}

const looks: Record<Color, string> = {
  red: 'text-red-text bg-red-soft',
  yellow: 'text-amber-text bg-amber-soft',
  green: 'text-green-text bg-green-soft',
  blue: 'text-blue-text bg-blue-soft',
  muted: 'text-muted-foreground bg-muted',
}

/** A group of customers with their number; a click shows only them. */
export function IntelligenceStatCard({ title, value, icon: Icon, color, onClick, isActive }: Props) {
  const { i18n } = useTranslation()
  return (
    <button
      type="button"
      aria-pressed={isActive}
      onClick={onClick}
      className={classes(
        'flex min-w-36 flex-1 items-center gap-3 rounded-lg border bg-card px-3 py-2.5 text-start hover:bg-hover',
        isActive && 'border-primary ring-1 ring-primary',
      )}
    >
      <span className={classes('flex size-9 shrink-0 items-center justify-center rounded-md', looks[color])}>
        <Icon size={18} aria-hidden />
      </span>
      <span className="min-w-0">
        <span className="heading tnum block text-xl">{value?.toLocaleString(i18n.language) ?? '–'}</span>
        <span className="block truncate text-xs text-muted-foreground">{title}</span>
      </span>
    </button>
  )
}
