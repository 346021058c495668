import type { ReactNode, Ref } from 'react'
import { classes } from './classes'

type Props = { ref?: Ref<HTMLDivElement>; className?: string; children: ReactNode }

/** A part of a page that scrolls by itself. The keys scroll it, too, where it holds nothing that takes the focus. */
export const ScrollRegion = ({ ref, className = 'scroll-region', children }: Props) => (
  // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- else keys could not reach it
  <div ref={ref} tabIndex={0} className={classes('ring-inset-focus', className)}>
    {children}
  </div>
)
