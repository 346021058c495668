/*
 * Shows the state of the knowledge base run for one folder and offers to resume it. The job comes
 * from a query; its progress in turn makes the cached statuses of the files stale, so that they
 * are fetched again as the run moves on. Without a job, or once it is completed, nothing is drawn.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { RotateCw } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { folderIngestQuery, useKbIngest } from '~/modules/files/services/knowledgeData'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'

/** How far the knowledge base is with the open folder, and the way on for a run that stopped. */
export function IngestBar({ folderId }: { folderId: string }) {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  const { data: job } = useQuery(folderIngestQuery(folderId))
  const { ingest } = useKbIngest()
  const { status, done = 0 } = job ?? {}
  useEffect(() => {
    // Runs again whenever the count or the status changes, so the end of a run also refreshes the
    // statuses when the count stays the same. A count of 0 is skipped, as there is no progress to
    // show yet.
    if (done) void queryClient.invalidateQueries({ queryKey: ['rag-asset-statuses'] })
  }, [done, status, queryClient])
  if (!job || job.status === 'completed') return null
  const isRunning = job.status === 'running'
  // The text shows a total of 0 as it is, but the ring divides by at least 1: 0 of 0 gives 0
  // instead of NaN, and 3 of 12 gives 0.25.
  const total = job.total ?? 0
  return (
    <div className="mx-4 mb-2 flex min-h-9 items-center gap-3 rounded-md bg-muted px-3 py-1.5 text-sm md:mx-6">
      {isRunning && (
        <Progress
          variant="ring"
          label={t('ingest.name', 'Knowledge Base')}
          value={(job.done ?? 0) / Math.max(1, total)}
        />
      )}
      <output className="min-w-0 flex-1">
        {isRunning
          ? t('ingest.running', 'The knowledge base has read {{done}} of {{total}} files', {
              done: job.done ?? 0,
              total,
            })
          : t('ingest.stopped', 'The knowledge base could not read {{failed}} of {{total}} files', {
              failed: job.failed ?? 0,
              total,
            })}
      </output>
      {/* A run whose server stopped says nothing more: it can be taken up at any time. */}
      <Button
        size="sm"
        icon={RotateCw}
        loading={ingest.isPending}
        onClick={() => ingest.mutate({ jobId: job.id, mode: 'resume' })}
      >
        {t('ingest.resume', 'Continue')}
      </Button>
    </div>
  )
}
