import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** How far the writing of business documents is, and what it has left. */
export const writingQuery = (id: string | undefined) =>
  queryOptions({
    queryKey: ['background-jobs', 'documents', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('background_jobs')
        .select('status, progress, result')
        .eq('id', id ?? '')
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      const result = jsonObject(data?.result ?? null)
      const pages = Array.isArray(result.pages) ? result.pages.map((page) => jsonObject(page)) : []
      return {
        status: data?.status ?? 'running',
        progress: (data?.progress ?? 0) / 100,
        pages: pages.map((page) => ({ id: jsonText(page.id), title: jsonText(page.title) })),
        isPlain: result.isPlain === true,
        folder: jsonText(result.folder),
      }
    },
    enabled: id !== undefined,
  })

/** Waits until the documents are written or have failed; a lost connection only makes it longer. */
export async function writingEnds(queryClient: QueryClient, id: string) {
  for (;;) {
    const run = await queryClient.fetchQuery({ ...writingQuery(id), staleTime: 0 }).catch(() => undefined)
    if (run?.status === 'done' || run?.status === 'failed') return run
    await new Promise((resolve) => setTimeout(resolve, 1500))
  }
}
