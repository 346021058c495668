/*
 * Starts a website import through one long request and returns its result. When that request
 * fails, the run is looked up by the id the caller gave it, and one that exists and has not failed
 * is followed to its end instead. `useIngestNews` tells the outcome either way.
 */
import { useMutation } from '@tanstack/react-query'
import { followRun, useIngestNews, type Ingested } from '~/modules/knowledge/sources/runs/useIngest'
import { readRun } from '~/modules/knowledge/sources/runs/runsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'

type Wish = {
  url: string
  maxDepth: number
  maxPages: number
  /** Under which the run can be followed. */ jobId: string
}

/** Reads a website into the wiki. It goes on when nobody waits, and a lost line ends nothing. */
export function useIngestWebsite() {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const news = useIngestNews()
  return useMutation({
    mutationFn: async (wish: Wish): Promise<Ingested> => {
      if (!workspaceId) throw new Error('No workspace selected')
      try {
        return await callFunction('kb-ingest-website', { workspace_id: workspaceId, ...wish })
      } catch (error) {
        // A look-up that fails as well counts as no run, so the person hears of the first error
        // and not of this one.
        const run = await readRun(wish.jobId).catch(() => null)
        if (!run || run.status === 'failed')
          throw new Error(errorMessageOf(error, 'Ingestion failed'), { cause: error })
        // The request broke off but the run did not, so its result comes from here and the
        // mutation can still succeed.
        return followRun(wish.jobId)
      }
    },
    onSuccess: news.tellEnd,
    onError: (error) => news.tellFailure(error, t('website.failed', 'Website ingestion failed')),
    meta: { tellsFailure: true },
  })
}
