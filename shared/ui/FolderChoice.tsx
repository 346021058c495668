import type { LucideIcon } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { FolderTreeRows, type FolderRow } from './FolderTreeRows'

type Props = {
  folders: FolderRow[]
  /** The place outside all folders. A search leaves it out. */
  top?: { name: string; icon: LucideIcon }
  /** Null is the top. */
  chosen?: string | null
  onChoose: (folderId: string | null) => void
  /** The folder that moves: it is no place for itself. */
  movingId?: string
  /** Where all of it lies already. */
  placeId?: string | null
  /** Folders to which the person may add nothing. */
  isClosed?: (id: string) => boolean
}

/** Where something is to lie: at the top, or in a folder. */
export function FolderChoice({ folders, top, chosen, onChoose, movingId, placeId, isClosed }: Props) {
  const list = useRef<HTMLDivElement>(null)
  const isThere = folders.length > 0
  // What is chosen from the start may lie far down.
  useEffect(() => {
    const [box, row] = [list.current, list.current?.querySelector<HTMLElement>('[aria-pressed="true"]')]
    if (isThere && box && row) box.scrollTop = row.offsetTop - box.offsetTop - box.clientHeight / 2
  }, [isThere])
  return (
    <div ref={list} className="max-h-80 min-h-40 overflow-y-auto">
      {top && (
        <button
          type="button"
          disabled={placeId === null}
          aria-pressed={chosen === null}
          onClick={() => onChoose(null)}
          className="ring-inset-focus flex h-8 w-full items-center gap-2 rounded-sm px-2 text-start text-sm enabled:hover:bg-hover disabled:opacity-50 aria-pressed:bg-primary-soft aria-pressed:text-primary-text pointer-coarse:h-11"
        >
          <top.icon size={16} className="text-subtle-foreground" aria-hidden />
          {top.name}
        </button>
      )}
      <FolderTreeRows
        items={folders}
        currentId={movingId}
        placeId={placeId}
        isClosed={isClosed}
        selected={chosen}
        onSelect={onChoose}
      />
    </div>
  )
}
