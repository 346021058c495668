import { ChevronDown } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'

type Props = { label: string; count: number; dotColor: string; collapsed: boolean; onToggle: () => void }

/** Folds one group of the feed, and stays in view while the group scrolls by. */
export function CatchUpSectionHeader({ label, count, dotColor, collapsed, onToggle }: Props) {
  return (
    <button
      type="button"
      aria-expanded={!collapsed}
      onClick={onToggle}
      className="ring-inset-focus sticky top-0 z-sticky flex h-9 w-full items-center gap-2 border-b bg-(--ground,hsl(var(--popover))) px-4 text-xs font-medium text-muted-foreground hover:text-foreground"
    >
      <ChevronDown
        size={14}
        aria-hidden
        className={classes('transition-transform duration-base', collapsed && '-rotate-90 rtl:rotate-90')}
      />
      <span className={classes('size-2 rounded-full', dotColor, count === 0 && 'opacity-30')} />
      {label}
      <span className="ms-auto">
        <CountBadge count={count} />
      </span>
    </button>
  )
}
