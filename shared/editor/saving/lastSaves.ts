import { type QueryClient, useQuery } from '@tanstack/react-query'

/** Last saves of editors that were left. Whoever opens the same thing again waits for them. */
const lastSaves = new Map<string, Promise<unknown>>()

export const lastSaveOf = (id: string): Promise<unknown> | undefined => lastSaves.get(id)

export function keepLastSave(id: string, save: Promise<unknown>): void {
  const lastSave = save.finally(() => {
    if (lastSaves.get(id) === lastSave) lastSaves.delete(id)
  })
  lastSaves.set(id, lastSave)
}

/**
 * Has these lists read again after a last save. What nobody looks at is forgotten: whoever opened it again would begin from its
 * former content, and write that over the newer one.
 */
export function forgetFormer(queryClient: QueryClient, lists: string[]): void {
  for (const list of lists) {
    const queryKey = [list]
    queryClient.removeQueries({ queryKey, type: 'inactive' })
    void queryClient.invalidateQueries({ queryKey })
  }
}

/** The id of what an editor opens once its last save is done, and none before: one that was just left may still be writing. */
export function useSavedId(id: string): string {
  const { isPending } = useQuery({
    queryKey: ['last-save', id],
    queryFn: async () => (await lastSaveOf(id)) ?? null,
    // Nearly always nothing is being written, and all is asked for at once.
    initialData: () => (lastSaveOf(id) ? undefined : null),
    staleTime: 'static',
    gcTime: 0,
    networkMode: 'always',
  })
  return isPending ? '' : id
}
