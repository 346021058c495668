import { Plus } from 'lucide-react'
import type { DragEvent, ReactNode } from 'react'

type Props = {
  title: string
  subtitle?: string
  onClick: () => void
  /** Before the words, such as an icon. */
  iconBadge?: ReactNode
  /** With it the card can be dragged to its place as well. */
  onDragStart?: (event: DragEvent<HTMLButtonElement>) => void
}

/** Something that a click puts where the person works. */
export function ActionCardButton({ title, subtitle, onClick, iconBadge, onDragStart }: Props) {
  return (
    <button
      type="button"
      onClick={onClick}
      draggable={onDragStart && true}
      onDragStart={onDragStart}
      className="group/card flex w-full min-w-0 items-center gap-3 rounded-md border bg-card px-3 py-2 text-start hover:bg-hover"
    >
      {iconBadge && <span className="flex shrink-0 text-muted-foreground">{iconBadge}</span>}
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{title}</span>
        {subtitle && <span className="block truncate text-xs text-muted-foreground">{subtitle}</span>}
      </span>
      <Plus
        size={16}
        aria-hidden
        className="shrink-0 text-muted-foreground opacity-0 group-hover/card:opacity-100 group-focus-visible/card:opacity-100"
      />
    </button>
  )
}
