import { queryOptions } from '@tanstack/react-query'
import * as v from 'valibot'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const outcome = v.object({
  id: v.string(),
  name: v.string(),
  kind: v.optional(v.string()),
  isAhead: v.optional(v.boolean()),
  after: v.optional(v.number()),
  left: v.optional(v.string()),
  portal: v.optional(v.object({ published_at: v.string() })),
})
export type Outcome = v.InferOutput<typeof outcome>

/** How far a change of the brand got in the designs, and what became of each. */
export const outcomesQuery = (jobId: string) =>
  queryOptions({
    queryKey: ['background-jobs', 'brand-change', jobId],
    queryFn: async () => {
      const query = backendClient
        .from('background_jobs')
        .select('kind, title, status, progress, result')
        .eq('id', jobId)
      const { data } = await query.maybeSingle().throwOnError()
      if (!data) return null
      const { success, output } = v.safeParse(v.array(outcome), data.result ?? [])
      return { ...data, outcomes: success ? output : [] }
    },
  })

/** Which version of these projects visitors see as a website. */
export const publishedQuery = (projectIds: string[]) =>
  backendQuery(['websites', 'published versions', projectIds.join()], () =>
    backendClient
      .from('websites')
      .select('id, canvas_design_id, published_version')
      .in('canvas_design_id', projectIds)
      .not('publication', 'is', null),
  )

/** When the files were made that links to these videos play. */
export const sharedFilmsQuery = (projectIds: string[]) =>
  backendQuery(['film-for-visitors', 'several', projectIds.join()], () =>
    backendClient
      .from('video_projects')
      .select('id, shared_film_at')
      .in('id', projectIds)
      .not('shared_film_at', 'is', null),
  )
