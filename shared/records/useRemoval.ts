import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { hideRecords, type ListNames } from './hideRecords'

type Options<Gone> = {
  /** The lists from which the records disappear at once. */
  lists: ListNames
  /** Takes the records away and answers what is gone. It fails where none is. */
  remove: (ids: string[]) => Promise<Gone>
  /** Tells the person. */
  onRemoved: (gone: Gone) => void
  /** Marks everything as stale that shows or counts them. */
  refresh: () => void
  /** "Nothing was deleted" */
  failureTitle: string
}

/** Deletes records: they leave the screen before the backend has answered, and come back if it refuses. */
export function useRemoval<Gone>({ lists, remove, onRemoved, refresh, failureTitle }: Options<Gone>) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: remove,
    onMutate: (ids) => hideRecords(queryClient, lists, workspaceId, ids),
    onError: (_error, _ids, putBack) => putBack?.(),
    onSuccess: onRemoved,
    onSettled: refresh,
    meta: { failureTitle },
  })
}
