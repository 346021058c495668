import type { LucideIcon } from 'lucide-react'
import type { MouseEvent } from 'react'
import { buttonVariants } from './Button'
import { classes } from './classes'
import { Tooltip } from './Tooltip'

type Props = {
  icon: LucideIcon
  /** What it does: "Call Ingrid Solberg". */
  label: string
  /** Out of the application: a mail, a call, a website. */
  href: string
  size?: 'sm' | 'md'
  /** Saves what is there, under this name. */
  download?: string
  /** Opens beside the page, in a new tab. */
  isBeside?: boolean
  /** May do the same within the application, and hold the link back. */
  onClick?: (event: MouseEvent) => void
}

/** Looks like an `IconButton` and leads to another program. */
export function IconLink({ icon: Icon, label, href, size = 'md', download, isBeside, onClick }: Props) {
  return (
    <Tooltip text={label}>
      <a
        href={href}
        download={download}
        onClick={onClick}
        target={isBeside ? '_blank' : undefined}
        rel={isBeside ? 'noreferrer' : undefined}
        aria-label={label}
        className={classes(
          'touch-target relative inline-flex shrink-0 items-center justify-center rounded-md transition-colors duration-fast',
          buttonVariants.ghost,
          size === 'sm' ? 'size-7' : 'size-8',
        )}
      >
        <Icon size={16} aria-hidden />
      </a>
    </Tooltip>
  )
}
