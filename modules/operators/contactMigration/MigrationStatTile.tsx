/*
 * Renders a small card with an icon, a label, one large figure and an optional note beneath it.
 * The variant only picks the colours behind the icon.
 */
import type { LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'

type Variant = 'default' | 'success' | 'info' | 'warning' | 'error'
/**
 * Typed as a full record, so a variant added above without a tone fails to compile.
 */
const tones: Record<Variant, Tone> = {
  default: 'neutral',
  success: 'green',
  info: 'blue',
  warning: 'amber',
  error: 'red',
}

type Props = {
  icon: LucideIcon
  label: string
  /** Undefined while it is being read. */
  value: number | string | undefined
  subtext?: string
  variant?: Variant
}

/** One figure of the console. */
export function MigrationStatTile({ icon: Icon, label, value, subtext, variant = 'default' }: Props) {
  // Only numbers go through the locale format; a string is shown as it came. An undefined value
  // becomes "…", while 0 is still printed as a figure.
  const { formatNumber } = useLocaleFormat()
  return (
    <div className="min-w-0 rounded-lg border bg-card p-4">
      <p className="flex items-center gap-2 text-xs text-muted-foreground">
        <span
          className={classes('flex size-6 items-center justify-center rounded-md', toneClasses[tones[variant]].soft)}
        >
          <Icon size={14} aria-hidden />
        </span>
        {label}
      </p>
      <p className="tnum mt-2 flex flex-wrap items-baseline gap-x-2">
        <span className="heading text-xl">{typeof value === 'number' ? formatNumber(value) : (value ?? '…')}</span>
        {subtext && <span className="text-xs wrap-anywhere text-muted-foreground">{subtext}</span>}
      </p>
    </div>
  )
}
