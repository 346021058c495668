import { Inbox, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { StateFrame, type StateSize } from './StateFrame'

type Props = {
  icon?: LucideIcon
  /** What is missing. */
  title: string
  /** What it is good for. */
  text?: string
  /** The secondary button, then the primary one. */
  actions?: ReactNode
  size?: StateSize
  /** It is all that the page shows: its title is the main heading. */
  isAlone?: boolean
}

export function EmptyState({ icon = Inbox, title, text, actions, size = 'page', isAlone }: Props) {
  return (
    <StateFrame
      icon={icon}
      tone="bg-muted text-muted-foreground"
      title={title}
      text={text}
      size={size}
      isAlone={isAlone}
    >
      {actions}
    </StateFrame>
  )
}
