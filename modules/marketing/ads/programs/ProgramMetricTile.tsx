/*
 * Shows one labelled figure as a `dt` and `dd` pair, so it has to stand inside a `dl`, and expects
 * the value as already formatted text.
 */
import type { LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

/**
 * A warning colours border and text red. It also drops the muted colour of the label, which then
 * inherits the red.
 */
type Props = { icon: LucideIcon; label: string; value: string; isWarning?: boolean }

/** One figure of a program. */
export const ProgramMetricTile = ({ icon: Icon, label, value, isWarning = false }: Props) => (
  <div className={classes('min-w-28 rounded-md border p-3', isWarning && 'border-destructive text-red-text')}>
    <dt
      className={classes(
        'flex items-center gap-1.5 text-2xs font-medium uppercase',
        !isWarning && 'text-muted-foreground',
      )}
    >
      <Icon size={14} aria-hidden />
      {label}
    </dt>
    <dd className="heading tnum mt-1 text-xl">{value}</dd>
  </div>
)
