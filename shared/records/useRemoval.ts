import { useMutation, useQueryClient } from '@tanstack/react-query'
import { hideRecords } from './cachedRows'

type Options<Gone> = {
  /** The lists from which the records disappear at once, by the first words of their keys. */
  lists: string[]
  /** Takes the records away and answers what is gone. It fails where none is. */
  remove: (ids: string[]) => Promise<Gone>
  /** Tells the person, also of what stays of all that was asked for. */
  onRemoved: (gone: Gone, asked: string[]) => void
  /** Marks everything as stale that shows or counts them. */
  refresh: () => void
  /** "Nothing was deleted" */
  failureTitle: string
}

/** Deletes records: they leave the screen before the backend has answered, and come back if it refuses. */
export function useRemoval<Gone>({ lists, remove, onRemoved, refresh, failureTitle }: Options<Gone>) {
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: remove,
    onMutate: (ids) => hideRecords(queryClient, lists, ids),
    onError: (_error, _ids, putBack) => putBack?.(),
    onSuccess: onRemoved,
    // Called without the records that are gone, which it would take for lists.
    onSettled: () => refresh(),
    meta: { failureTitle },
  })
}
