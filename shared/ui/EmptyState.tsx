import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

type Props = {
  icon: LucideIcon
  /** What is missing. */
  title: string
  /** What it is good for. */
  text?: string
  /** The secondary button, then the primary one. */
  actions?: ReactNode
}

export function EmptyState({ icon: Icon, title, text, actions }: Props) {
  return (
    <div className="mx-auto flex max-w-72 flex-col items-center py-12 text-center">
      <span className="flex size-11 items-center justify-center rounded-lg bg-muted text-muted-foreground">
        <Icon size={20} aria-hidden />
      </span>
      <h2 className="heading mt-4 text-lg">{title}</h2>
      {text && <p className="mt-1 text-sm text-muted-foreground">{text}</p>}
      {actions && <div className="mt-4 flex gap-2">{actions}</div>}
    </div>
  )
}
