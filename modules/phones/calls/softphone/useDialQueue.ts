/*
 * Keeps one person's list of people to call in a workspace: starts it, passes over entries, clears
 * it, and hands the next waiting entry to the softphone. Everything hangs on one query built from
 * workspace and user. Each change writes to the backend and then has that query fetched anew, so
 * what callers see follows the cached rows.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { CallTarget } from '~/modules/phones/services/calls/askedCall'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'
import { dialQueueQuery, isWaiting, type QueuedCall, queueCalls, targetOf } from './dialQueue'
import { callNow } from './softphone'

export type DialQueue = ReturnType<typeof useDialQueue>

/** The people whom one calls one after the other, and the next of them. */
export function useDialQueue(workspaceId: string) {
  const { t } = useTranslation('calls')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = dialQueueQuery(workspaceId, userId)
  const { data: entries = [] } = useQuery(query)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })
  const meta = { failureTitle: t('queue.failed', 'Your list of calls could not be changed') }
  const begin = useMutation({
    mutationFn: async (list: CallTarget[]) =>
      queueCalls(workspaceId, userId, list, await queryClient.fetchQuery({ ...query, staleTime: 0 })),
    onSuccess: refresh,
    meta,
  })
  // The entry is marked in the cache before the write goes out. Nothing restores it by hand on
  // failure: onSettled also runs then, and the fresh fetch brings back what the backend holds.
  const skip = useMutation({
    mutationFn: ({ id }: QueuedCall) => changeRow('dial_queues', id, { is_skipped: true }),
    // The next press means the next person.
    onMutate: ({ id }) =>
      queryClient.setQueryData(query.queryKey, (all) =>
        all?.map((entry) => (entry.id === id ? { ...entry, is_skipped: true } : entry)),
      ),
    onSettled: refresh,
    meta,
  })
  const end = useMutation({
    mutationFn: async () => {
      const own = backendClient.from('dial_queues').delete().eq('workspace_id', workspaceId).eq('user_id', userId)
      await own.throwOnError()
    },
    onSuccess: refresh,
    meta,
  })
  const waiting = entries.filter(isWaiting)
  const [next] = waiting
  // With five rows of which two wait, entries has all five and left is 2. Once none waits, entries
  // is empty even if rows remain.
  return {
    entries: waiting.length > 0 ? entries : [],
    next,
    left: waiting.length,
    begin: (list: CallTarget[]) => begin.mutateAsync(list),
    skipNext: () => next && skip.mutate(next),
    end: () => end.mutateAsync(),
    callNext: () => next && void callNow(t, workspaceId, targetOf(next)),
  }
}
