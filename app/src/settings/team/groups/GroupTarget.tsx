/*
 * Renders a link to a place in the list of groups, with its mark, name and count, which also
 * accepts members dragged onto it. A drag passes through two checks: while it hovers only its type
 * is tested, and on the drop the user ids are read and handed to onDrop.
 */
import { useState, type ReactNode } from 'react'
import { Link } from 'react-router'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { draggedMembers, holdsMembers } from './draggedMembers'

type Props = {
  href: string
  name: string
  mark: ReactNode
  count: number
  isCurrent: boolean
  /** Left out where the person may not bring anybody here. */
  onDrop?: (userIds: string[]) => void
}

/** A group beside the list of people, which are dropped on it. */
export function GroupTarget({ href, name, mark, count, isCurrent, onDrop }: Props) {
  const [isOver, setOver] = useState(false)
  return (
    <li className="shrink-0">
      <div
        onDragOver={(event) => {
          // A browser refuses a drop unless dragover is cancelled, so returning early here is what
          // turns away foreign drags and targets without onDrop.
          if (!onDrop || !holdsMembers(event.dataTransfer)) return
          event.preventDefault()
          setOver(true)
        }}
        onDragLeave={() => setOver(false)}
        onDrop={(event) => {
          // No dragleave follows a drop, so the highlight is cleared here, ahead of the early
          // return.
          setOver(false)
          // Browsers reveal the dragged data only on the drop, not during dragover.
          const people = draggedMembers(event.dataTransfer)
          if (!onDrop || people.length === 0) return
          event.preventDefault()
          onDrop(people)
        }}
      >
        <Link
          to={href}
          replace
          draggable={false}
          aria-current={isCurrent ? 'true' : undefined}
          className={classes(
            'flex h-9 items-center gap-2.5 rounded-md border px-2.5 text-sm max-md:h-11',
            isOver ? 'border-primary bg-primary-soft' : 'border-transparent',
            isCurrent ? 'bg-muted font-medium' : !isOver && 'hover:bg-hover',
          )}
        >
          <span className="flex w-4 shrink-0 justify-center text-muted-foreground">{mark}</span>
          <span className="min-w-0 flex-1 truncate">{name}</span>
          <CountBadge count={count} />
        </Link>
      </div>
    </li>
  )
}
