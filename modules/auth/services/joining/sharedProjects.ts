/*
 * Describes the query for projects shared with a person, for callers to pass to React Query. The
 * user id serves only as part of the cache key, which keeps the lists of two accounts apart.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type SharedProject = { id: string; name: string | null; kind: string | null }

/** What others let somebody open who is in no workspace, the newest first. */
export function sharedProjectsQuery(userId: string) {
  return queryOptions({
    queryKey: ['shared-projects', userId],
    queryFn: async (): Promise<SharedProject[]> => {
      const projects = backendClient.from('studio_projects').select('id, name, kind')
      const { data } = await projects.order('updated_at', { ascending: false }).limit(50).throwOnError()
      // Rows without an id are dropped, so fewer than 50 can remain.
      return data.flatMap(({ id, name, kind }) => (id ? [{ id, name, kind }] : []))
    },
  })
}
