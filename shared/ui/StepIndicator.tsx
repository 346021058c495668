import { Check, X } from 'lucide-react'
import { classes } from './classes'

export type StepStatus = 'pending' | 'active' | 'done' | 'error'

type Props = { step: number; label: string; status: StepStatus }

const looks: Record<StepStatus, string> = {
  pending: 'bg-muted text-muted-foreground',
  active: 'animate-pulse bg-primary text-primary-foreground motion-reduce:animate-none',
  done: 'bg-green-soft text-green-text',
  error: 'bg-red-soft text-red-text',
}

/** One step of a work whose parts stand below each other. `Steps` shows several in a row. */
export const StepIndicator = ({ step, label, status }: Props) => (
  <span className="flex items-center gap-3">
    <span
      className={classes(
        'tnum flex size-6 shrink-0 items-center justify-center rounded-full text-xs font-semibold',
        looks[status],
      )}
    >
      {status === 'done' ? <Check size={14} aria-hidden /> : status === 'error' ? <X size={14} aria-hidden /> : step}
    </span>
    <span className={classes('font-medium', status === 'pending' && 'text-muted-foreground')}>{label}</span>
  </span>
)
