import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const none: ReadonlySet<string> = new Set()

/** Which of these recordings the person may correct, tick off promises in and run again. All others they only read. */
export function useCorrectable(recordings: readonly { id: string }[]): ReadonlySet<string> {
  const userId = useUserId()
  const ids = recordings.map(({ id }) => id).toSorted()
  const { data } = useQuery({
    ...backendQuery(['notetaker-may-correct', userId, ids.join()], () =>
      backendClient.rpc('correctable_recordings', { p_ids: ids }),
    ),
    staleTime: 300_000,
  })
  return data ? new Set(data) : none
}
