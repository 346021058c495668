/*
 * Draws a link as a tile with an icon, a label, a figure and an optional line below it. The caller
 * formats the figure and passes it as text; until it is there, a placeholder takes its place.
 */
import { ArrowRight, type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { WaitingFigure } from '~/shared/ui/WaitingFigure'

type Props = {
  icon: LucideIcon
  label: string
  /** Undefined while it is being counted. */
  value: string | undefined
  /**
   * Left out or empty, it takes no line.
   */
  sub?: string
  href: string
  /**
   * Picks the soft colours behind the icon; neutral if not given.
   */
  color?: Tone
}

/** A figure that leads to what it counts. */
export function HubStatTile({ icon: Icon, label, value, sub, href, color = 'neutral' }: Props) {
  // The figure is tested with `??`, so "0" is shown as a real figure and does not look as if it
  // were still loading.
  return (
    <Link to={href} className="group/tile flex min-w-0 items-center gap-3 rounded-lg border bg-card p-3 hover:bg-muted">
      <span className={classes('flex size-9 shrink-0 items-center justify-center rounded-md', toneClasses[color].soft)}>
        <Icon size={18} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-xs text-muted-foreground">{label}</span>
        <span className="heading tnum flex h-7 items-center text-xl">{value ?? <WaitingFigure look="h-3 w-10" />}</span>
        {sub && <span className="block truncate text-xs text-muted-foreground">{sub}</span>}
      </span>
      <ArrowRight
        size={16}
        className="shrink-0 text-subtle-foreground group-hover/tile:text-primary-text max-sm:hidden rtl:-scale-x-100"
        aria-hidden
      />
    </Link>
  )
}
