import { queryOptions } from '@tanstack/react-query'

/** A reading of the backend client, without whose record it is. */
type Reading<Row> = {
  eq: (column: 'workspace_id' | 'id', value: string) => Reading<Row>
  abortSignal: (signal: AbortSignal) => Reading<Row>
  throwOnError: () => PromiseLike<{ data: Row[] }>
}

/** One record as its page shows it; null where there is none, or none for this person. `list` is the name of its lists. */
export const recordQuery = <Row>(list: string, workspaceId: string, id: string, read: () => Reading<Row>) =>
  queryOptions({
    queryKey: [list, workspaceId, 'one', id],
    queryFn: async ({ signal }): Promise<Row | null> => {
      const own = read().eq('workspace_id', workspaceId).eq('id', id)
      return (await own.abortSignal(signal).throwOnError()).data[0] ?? null
    },
    enabled: workspaceId !== '' && id !== '',
  })
