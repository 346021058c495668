/*
 * Fetches the sources of two versions and compares them line by line. Each source takes two
 * requests: the backend answers with a signed address, and the text is then read from there. The
 * query's signal is passed to both requests and to the comparison, so cancelling the query reaches
 * whichever step is running.
 */
import { queryOptions } from '@tanstack/react-query'
import { diffAside } from '~/modules/operators/functions/compare/diffAside'
import { omnarFetch } from '~/packages/db/omnarFetch'

/** What a version was made from. */
export async function fetchVersionSource(slug: string, version: number, signal?: AbortSignal): Promise<string> {
  const query = new URLSearchParams({
    action: 'get-version-source',
    function_slug: slug,
    version_number: String(version),
  })
  const answer = await omnarFetch(`edge-function-archive?${query}`, { method: 'GET', signal })
  // A body that is not JSON becomes an empty object, so the check below throws its own message
  // instead of a parse error.
  const said: { signed_url?: string; error?: string } = await answer.json().catch(() => ({}))
  if (!answer.ok || said.error || !said.signed_url)
    throw new Error(said.error ?? 'Could not retrieve version source URL')
  const source = await fetch(said.signed_url, { signal })
  if (!source.ok) throw new Error('Could not download source file')
  return source.text()
}

/** Two versions line by line. Neither ever changes. */
export const comparisonQuery = (slug: string, older: number, newer: number) =>
  queryOptions({
    queryKey: ['edge-function-versions', slug, 'compared', older, newer],
    queryFn: async ({ signal }) => {
      // Both load at the same time. Promise.all keeps their order, so the first text is the older
      // one.
      const texts = await Promise.all([older, newer].map((version) => fetchVersionSource(slug, version, signal)))
      return diffAside(texts[0] ?? '', texts[1] ?? '', signal)
    },
    staleTime: Infinity,
    gcTime: 60_000,
  })
