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
}

export function EmptyState({ icon = Inbox, title, text, actions, size = 'page' }: Props) {
  return (
    <StateFrame icon={icon} tone="bg-muted text-muted-foreground" title={title} text={text} size={size}>
      {actions}
    </StateFrame>
  )
}
