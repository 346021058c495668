import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { createThumbnailQueue, onThumbnailWanted } from '~/modules/create/services/thumbnails/thumbnailQueue'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'

const pause = 1000

/** Makes the pictures that are missing in a list, or old, while somebody looks at it. It draws nothing itself. */
export function ThumbnailRegenerationQueue() {
  const queryClient = useQueryClient()
  useEffect(() => {
    const queue = createThumbnailQueue(
      async ({ projectId, workspaceId, kind }) => {
        const draw = await projectOffer(kind)?.picture?.()
        // Drawing one holds the page up for a moment.
        if (draw) await new Promise<void>((resolve) => void whenAtRest(resolve, pause))
        const picture = await draw?.(projectId)
        if (picture) await persistThumbnailViaApi(projectId, picture, workspaceId)
      },
      () => invalidateProjectQueries(queryClient),
    )
    const forget = onThumbnailWanted(queue.add)
    return () => {
      forget()
      queue.stop()
    }
  }, [queryClient])
  return null
}
