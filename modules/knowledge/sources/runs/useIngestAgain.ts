/*
 * Runs an import again, in one of two ways. Pages from outside get a new job that is followed to
 * its end and then told; a library folder resumes its old job, and success there only reads the
 * lists anew. isPending covers both ways, so callers need not know which was taken.
 */
import { useMutation } from '@tanstack/react-query'
import { useKbIngest } from '~/modules/files/services/knowledgeData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import type { ImportRun } from './runs'
import { followRun, useIngestNews } from './useIngest'

/** Brings over once more what came with a run, with what is new there. */
export function useIngestAgain() {
  const { t } = useTranslation('kb')
  const news = useIngestNews()
  const { ingest } = useKbIngest()
  const again = useMutation({
    mutationFn: async ({ id }: ImportRun) => {
      const { jobId } = await callFunction('kb-ingest-again', { jobId: id, newJobId: crypto.randomUUID() })
      // Makes the new run show in the lists before its end is waited for.
      news.refresh()
      return followRun(jobId)
    },
    onSuccess: news.tellEnd,
    onError: (error) => news.tellFailure(error, t('sources.failed', 'The pages could not be imported')),
    meta: { tellsFailure: true },
  })
  return {
    isPending: again.isPending || ingest.isPending,
    begin(run: ImportRun) {
      if (run.kind === 'library') ingest.mutate({ jobId: run.id, mode: 'resume' }, { onSuccess: news.refresh })
      else again.mutate(run)
    },
  }
}
