import type { ReactNode } from 'react'
import { classes } from './classes'
import { asTone, toneClasses } from './tones'

/** A short note beside a name ("Stale 93d"). A state that a record goes through is a StatusBadge. */
export function Tag({ color, children }: { color?: string | null; children: ReactNode }) {
  return (
    <span
      className={classes(
        'inline-flex h-4.5 max-w-full shrink-0 items-center rounded-xs px-1 text-2xs font-medium whitespace-nowrap',
        toneClasses[asTone(color)].soft,
      )}
    >
      <span className="truncate">{children}</span>
    </span>
  )
}
