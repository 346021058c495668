/*
 * Draws a group's heading, hint and list, and makes the whole list a place to drop entries. The
 * rows come in as children and are sortable by themselves; the zone adds a target where no row is.
 */
import { CollisionPriority } from '@dnd-kit/abstract'
import { useDroppable } from '@dnd-kit/react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/**
 * The caller decides `isEmpty`. When it is true the children are not drawn and a hint takes their
 * place, which keeps the box large enough to aim at.
 */
type Props = { id: string; title?: string; use?: string; isEmpty: boolean; children: ReactNode }

/** A group that takes in entries of others, also when it is empty. */
export function SidebarGroupDropZone({ id, title, use, isEmpty, children }: Props) {
  const { t } = useTranslation('ui-settings')
  // The prefix keeps the zone's id apart from the entries' ids. Low priority lets a row inside the
  // list win when both are hit, so the exact place counts before the group as a whole.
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
        {isEmpty ? (
          <li className="px-4 py-3 text-sm text-subtle-foreground">{t('navigation.empty', 'Drag a page here')}</li>
        ) : (
          children
        )}
      </ul>
    </section>
  )
}
