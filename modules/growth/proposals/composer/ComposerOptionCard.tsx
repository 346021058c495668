import type { LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

type Props = { active: boolean; icon: LucideIcon; label: string; hint: string; onClick: () => void }

/** One of a few ways to go on, with a word about it. */
export const ComposerOptionCard = ({ active, icon: Icon, label, hint, onClick }: Props) => (
  <button
    type="button"
    aria-pressed={active}
    onClick={onClick}
    className={classes(
      'flex flex-col rounded-lg border px-3 py-2.5 text-start',
      active ? 'border-primary bg-primary-soft ring-1 ring-primary' : 'bg-card hover:bg-hover',
    )}
  >
    <span className="flex items-center gap-2 text-sm font-medium">
      <Icon size={16} aria-hidden className={active ? 'text-primary-text' : 'text-muted-foreground'} />
      {label}
    </span>
    <span className="mt-0.5 block text-xs text-muted-foreground">{hint}</span>
  </button>
)
