import { ChevronRight } from 'lucide-react'
import { classes } from './classes'

/** Before the name of what opens below itself. */
export function FoldMark({ isOpen, size = 16 }: { isOpen: boolean; size?: number }) {
  return (
    <ChevronRight
      size={size}
      className={classes('shrink-0 text-subtle-foreground transition-transform duration-base', isOpen && 'fold-open')}
      aria-hidden
    />
  )
}
