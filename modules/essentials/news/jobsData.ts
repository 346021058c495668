import { queryOptions } from '@tanstack/react-query'
import { frameAnswer } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import type { Request } from './catchUp'

/** What the product works on for the person, what has failed, and files that wait to be fetched. */
export function backgroundJobsQuery(userId: string) {
  return queryOptions({
    queryKey: ['background-jobs', userId],
    queryFn: async ({ signal }): Promise<Request[]> => {
      const ask = () =>
        backendClient
          .from('background_jobs')
          .select('id, kind, title, subtitle, status, progress, href, file_url, created_at')
          .eq('user_id', userId)
          .or('status.in.(queued,running,failed),file_url.not.is.null')
          .order('created_at', { ascending: false })
          .limit(100)
          .abortSignal(signal)
          .throwOnError()
      const jobs = (await frameAnswer('jobs')) ?? (await ask()).data
      return jobs.map(({ id, kind, title, subtitle, status, progress, href, file_url, created_at }) => ({
        id,
        kind,
        title,
        subtitle: subtitle ?? '',
        status,
        progress: progress ?? undefined,
        createdAt: created_at,
        href: href ?? undefined,
        fileUrl: file_url ?? undefined,
      }))
    },
  })
}

export async function deleteJob(id: string): Promise<void> {
  await backendClient.from('background_jobs').delete().eq('id', id).throwOnError()
}
