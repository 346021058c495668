import { ArrowRight, type LucideIcon } from 'lucide-react'
import { classes } from './classes'

type Props = {
  icon: LucideIcon
  label: string
  description?: string
  onClick: () => void
  /** The one that matters most here. */
  accent?: boolean
  /** Classes of colour roles: "text-green-text", "bg-green-soft". */
  iconColor?: string
  iconBg?: string
}

/** Something to do as a whole card. */
export function QuickActionCard({
  icon: Icon,
  label,
  description,
  onClick,
  accent = false,
  iconColor,
  iconBg = 'bg-muted',
}: Props) {
  return (
    <button
      type="button"
      onClick={onClick}
      className={classes(
        'flex w-full items-center gap-3 rounded-lg p-3 text-start text-sm transition-colors duration-fast',
        accent ? 'bg-primary text-primary-foreground hover:bg-primary-hover' : 'border bg-card hover:bg-muted',
      )}
    >
      <span
        className={classes(
          'inline-flex size-9 shrink-0 items-center justify-center rounded-md',
          accent ? 'bg-primary-foreground/15' : classes(iconBg, iconColor),
        )}
      >
        <Icon size={18} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-semibold">{label}</span>
        {description && (
          <span className={classes('line-clamp-2 text-xs', !accent && 'text-muted-foreground')}>{description}</span>
        )}
      </span>
      <ArrowRight size={16} className="shrink-0 rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
