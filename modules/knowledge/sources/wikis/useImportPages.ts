/*
 * Starts an import at the function of the given service and stays pending until the run has ended,
 * not just until it was accepted. The outcome is told by the hook, so callers need no messages of
 * their own.
 */
import { useMutation } from '@tanstack/react-query'
import { followRun, useIngestNews } from '~/modules/knowledge/sources/runs/useIngest'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'

/**
 * The site and the space come with Confluence pages; Notion needs the ids alone.
 */
type Wish = { pageIds: string[]; jobId: string; siteId?: string; spaceKey?: string }

/** Brings chosen pages from another wiki into ours. It goes on when nobody waits. */
export function useImportPages(service: 'confluence' | 'notion') {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const news = useIngestNews()
  return useMutation({
    mutationFn: async (wish: Wish) => {
      const { jobId } = await callFunction(`${service}-content`, { action: 'import', workspaceId, ...wish })
      // The id in the answer comes first, and the one the caller made stands in if there is none.
      return followRun(jobId ?? wish.jobId)
    },
    onSuccess: news.tellEnd,
    onError: (error) => news.tellFailure(error, t('sources.failed', 'The pages could not be imported')),
    meta: { tellsFailure: true },
  })
}
