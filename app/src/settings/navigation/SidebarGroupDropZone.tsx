import { CollisionPriority } from '@dnd-kit/abstract'
import { useDroppable } from '@dnd-kit/react'
import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = { id: string; title?: string; use?: string; children: ReactNode }

/** A group that takes in entries of others, also when it is empty. */
export function SidebarGroupDropZone({ id, title, use, children }: Props) {
  const { ref, isDropTarget } = useDroppable({
    id: `group:${id}`,
    accept: 'entry',
    collisionPriority: CollisionPriority.Low,
  })
  return (
    <section aria-label={title}>
      {title && <h2 className="pb-2 text-xs font-medium text-subtle-foreground">{title}</h2>}
      {use && <p className="-mt-1 pb-2 text-xs text-subtle-foreground">{use}</p>}
      <ul
        ref={ref}
        className={classes(
          'min-h-11 divide-y rounded-lg border bg-card',
          isDropTarget && 'outline-2 outline-primary/40 outline-dashed',
        )}
      >
        {children}
      </ul>
    </section>
  )
}
