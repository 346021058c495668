import type { LucideIcon } from 'lucide-react'
import { classes } from './classes'
import { CountBadge } from './CountBadge'
import { toneClasses, type Tone } from './tones'

export type StatusPill<Value extends string = string> = {
  value: Value
  label: string
  icon: LucideIcon
  /** Left out for "All". */
  tone?: Tone
}

type Props<Value extends string> = {
  /** What is chosen between, for screen readers. */
  label: string
  pills: StatusPill<Value>[]
  value: Value
  onChange: (value: Value) => void
  /** Undefined while they are being counted, which keeps room for them; empty where nobody counts. */
  counts: Partial<Record<Value, number>> | undefined
  /** Quiet pills have no edge until they are chosen. */
  variant?: 'outlined' | 'quiet'
}

/** The states of the records in a list, in place of tabs: one click shows those in one of them. */
export function StatusPills<Value extends string>({
  label,
  pills,
  value,
  onChange,
  counts,
  variant = 'outlined',
}: Props<Value>) {
  const look = (isChosen: boolean, tone: Tone | undefined) => {
    if (isChosen) return tone ? `${toneClasses[tone].soft} border-current` : 'border-input bg-pressed'
    const colour = tone ? toneClasses[tone].text : 'text-muted-foreground'
    return `${colour} ${variant === 'outlined' ? 'border-border' : 'border-transparent'} hover:bg-hover`
  }
  return (
    <div
      role="group"
      aria-label={label}
      className="flex shrink-0 gap-1.5 overflow-x-auto px-(--part-margin,1rem) py-0.5 [scrollbar-width:none] md:px-(--part-margin,1.5rem)"
    >
      {pills.map(({ value: own, label: words, icon: Icon, tone }) => {
        const count = counts?.[own] ?? 0
        return (
          <button
            key={own}
            type="button"
            aria-pressed={own === value}
            onClick={() => onChange(own)}
            className={classes(
              'touch-target relative inline-flex h-7 shrink-0 items-center gap-1.5 rounded-full border ps-2 pe-2.5 text-sm font-medium whitespace-nowrap transition-colors duration-fast',
              look(own === value, tone),
            )}
          >
            <Icon size={14} aria-hidden />
            {words}
            {!counts && <span aria-hidden className="w-5" />}
            {count > 0 && <CountBadge count={count} />}
          </button>
        )
      })}
    </div>
  )
}
