import { useState, type DragEvent } from 'react'
import { Link } from 'react-router'
import { FolderLock, FolderMark } from '~/modules/files/services/FolderMark'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'

type Props = {
  folder: LibraryFolder
  href: string
  count?: number
  menu?: MenuEntry[]
  /** Whether what is dragged over it may be dropped. */
  holds: (transfer: DataTransfer) => boolean
  onDrop: (transfer: DataTransfer) => void
  /** Where it can be dragged itself. */
  onDrag?: (event: DragEvent) => void
}

export function FolderTile({ folder, href, count, menu, holds, onDrop, onDrag }: Props) {
  const [isOver, setOver] = useState(false)
  const over = (event: DragEvent) => {
    if (!holds(event.dataTransfer)) return
    event.preventDefault()
    event.stopPropagation()
    setOver(true)
  }
  return (
    <div
      onDragOver={over}
      onDragLeave={() => setOver(false)}
      onDrop={(event) => {
        setOver(false)
        if (!holds(event.dataTransfer)) return
        event.preventDefault()
        event.stopPropagation()
        onDrop(event.dataTransfer)
      }}
      className={classes(
        'group/folder relative flex h-10 items-center rounded-md border text-sm',
        isOver ? 'border-primary bg-primary-soft' : 'bg-card hover:bg-hover',
      )}
    >
      <Link
        to={href}
        className="flex h-full min-w-0 flex-1 items-center gap-2 rounded-md px-3"
        draggable={onDrag !== undefined}
        onDragStart={onDrag}
      >
        <FolderMark folder={folder} />
        <span className="min-w-0 flex-1 truncate">{folder.name}</span>
        <FolderLock folder={folder} />
        {count !== undefined && (
          // Where a finger needs the menu at any time, the name needs the rest.
          <span className="flex pointer-coarse:max-md:hidden">
            <CountBadge count={count} />
          </span>
        )}
      </Link>
      {menu && (
        <span className="me-1 hidden group-focus-within/folder:flex group-hover/folder:flex has-data-[state=open]:flex pointer-coarse:flex">
          <MoreMenu size="xs" entries={menu} />
        </span>
      )}
    </div>
  )
}
