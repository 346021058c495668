import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from './classes'

/** A whole page or list, one card or panel among others, or a line within a text or row. */
export type StateSize = 'page' | 'panel' | 'inline'

type Props = {
  icon: LucideIcon
  tone: string
  title: string
  text?: string
  size: StateSize
  isAlone?: boolean
  children?: ReactNode
}

/** What stands where content would be: an icon, what is the matter, and what to do. */
export function StateFrame({ icon: Icon, tone, title, text, size, isAlone, children }: Props) {
  if (size === 'inline') {
    return (
      <span className="flex min-h-7 flex-wrap items-center gap-x-2 gap-y-1 text-sm text-muted-foreground">
        <Icon size={16} className={classes('shrink-0', tone.split(' ').at(-1))} aria-hidden />
        <span>{title}</span>
        {children}
      </span>
    )
  }
  const isPage = size === 'page'
  const Heading = isAlone ? 'h1' : 'h2'
  return (
    <div
      data-empty={isPage || undefined}
      className={classes('mx-auto flex max-w-72 flex-col items-center text-center', isPage ? 'py-12' : 'px-4 py-5')}
    >
      <span className={classes('flex items-center justify-center rounded-lg', isPage ? 'size-11' : 'size-9', tone)}>
        <Icon size={isPage ? 20 : 16} aria-hidden />
      </span>
      {isPage ? (
        <Heading className="heading mt-4 text-lg">{title}</Heading>
      ) : (
        <h3 className="mt-3 text-sm font-semibold">{title}</h3>
      )}
      {text && <p className="mt-1 text-sm text-muted-foreground">{text}</p>}
      {children && <div className="mt-4 flex flex-wrap justify-center gap-2">{children}</div>}
    </div>
  )
}
