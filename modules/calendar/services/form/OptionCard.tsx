import { Check, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = {
  selected: boolean
  disabled?: boolean
  onClick: () => void
  icon: LucideIcon
  title: string
  hint?: string
  badge?: ReactNode
}

/** One of a few ways, with a word of explanation. */
export function OptionCard({ selected, disabled, onClick, icon: Icon, title, hint, badge }: Props) {
  return (
    <button
      type="button"
      aria-pressed={selected}
      disabled={disabled}
      onClick={onClick}
      className={classes(
        'flex w-full min-w-0 items-center gap-2.5 rounded-md border px-2.5 py-2 text-start disabled:cursor-not-allowed disabled:opacity-50',
        selected ? 'border-primary bg-primary-soft' : 'border-input/70 bg-card hover:bg-hover',
      )}
    >
      <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{title}</span>
        {hint && <span className="block truncate text-xs text-muted-foreground">{hint}</span>}
      </span>
      {badge}
      {selected && <Check size={16} className="shrink-0 text-primary-text" aria-hidden />}
    </button>
  )
}
