import { useInfiniteQuery } from '@tanstack/react-query'
import { useState, type DragEvent } from 'react'
import { draggedFiles, holdsFiles } from '~/modules/files/services/draggedFiles'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { trashQuery } from './trashData'

/** How much lies in the trash. Over its whole entry in the panel, files of the list can be dropped. */
export function TrashCount() {
  const { data, hasNextPage } = useInfiniteQuery(trashQuery(useWorkspaceId()))
  const { remove } = useFileChanges()
  const [isOver, setOver] = useState(false)
  const take = (event: DragEvent) => {
    if (!holdsFiles(event.dataTransfer)) return
    event.preventDefault()
    setOver(true)
  }
  const drop = (event: DragEvent) => {
    if (!holdsFiles(event.dataTransfer)) return
    event.preventDefault()
    setOver(false)
    remove(draggedFiles(event.dataTransfer))
  }
  return (
    <>
      {data && data.length > 0 && <CountBadge count={data.length} hasMore={hasNextPage} />}
      <span
        data-drop="trash"
        onDragOver={take}
        onDragLeave={() => setOver(false)}
        onDrop={drop}
        className={classes(
          'absolute inset-0 rounded-md',
          isOver && 'bg-red/15 outline-2 -outline-offset-2 outline-destructive outline-dashed',
        )}
      />
    </>
  )
}
