import type { ReactNode } from 'react'
import { classes } from './classes'

type Props = {
  /** What scrolls, for those who move there by keyboard. */
  label: string
  direction?: 'vertical' | 'horizontal'
  children: ReactNode
}

/** Fills its place and scrolls by itself, also by keyboard, without taking the page along at its end. */
export function ScrollArea({ label, direction = 'vertical', children }: Props) {
  return (
    <section
      aria-label={label}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={0}
      className={classes(
        'ring-inset-focus overscroll-contain',
        direction === 'vertical' ? 'min-h-0 flex-1 overflow-y-auto' : 'min-w-0 overflow-x-auto',
      )}
    >
      {children}
    </section>
  )
}
