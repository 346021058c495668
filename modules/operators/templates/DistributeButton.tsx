import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Share2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { templateSets } from '~/shared/documents/templateSets'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'
import { distributeTemplateSets, distributionQuery } from './distribution'
import { NumberTile } from './NumberTile'

/** Gives all workspaces the templates that they lack, and says what became of it. */
export function DistributeButton() {
  const { t } = useTranslation('papers')
  const queryClient = useQueryClient()
  const [isOpen, setOpen] = useState(false)
  const [runId, setRunId] = useState<string>()
  const { data: run } = useQuery(distributionQuery)
  const distribute = useMutation({
    mutationFn: async () => {
      const id = crypto.randomUUID()
      await distributeTemplateSets(id)
      setRunId(id)
    },
    onSettled: () => queryClient.invalidateQueries(distributionQuery),
    onError: (error) => console.error('Distribution error:', error),
    meta: { failureTitle: t('console.notDistributed', 'Failed to distribute templates') },
  })
  /** The run knows a style by its stored name. */
  const nameOf = (stored: string) => {
    const title = templateSets.find(({ name }) => name === stored)?.title
    return title ? t(title.key, title.english) : stored
  }
  const isRunning = run?.status === 'running'
  const hasEnded = run?.id === runId && run?.status === 'done'
  const created = run?.result.templatesCreated ?? 0
  const updated = run?.result.workspacesUpdated ?? 0
  const failed = run?.result.errors.length ?? 0
  useEffect(() => {
    if (!hasEnded) return
    showToast(
      failed > 0
        ? {
            kind: 'error',
            title: t('console.distributedWithErrors', 'Distributed with {{count}} errors', { count: failed }),
          }
        : {
            title: t('console.distributed', 'Distributed {{templates}} templates to {{workspaces}} workspaces', {
              templates: created,
              workspaces: updated,
            }),
          },
    )
  }, [hasEnded, failed, created, updated, t])
  return (
    <>
      <Button variant="primary" icon={Share2} onClick={() => setOpen(true)}>
        {t('console.distribute', 'Distribute to workspaces')}
      </Button>
      {isOpen && (
        <Dialog
          title={t('console.distribute', 'Distribute to workspaces')}
          text={t(
            'console.distributeText',
            'Every workspace gets the templates that it lacks, in its own style. What people have made or changed stays.',
          )}
          onClose={() => setOpen(false)}
          action={{
            label: t('console.distributeAll', 'Distribute all {{count}} styles', { count: templateSets.length }),
            loading: distribute.isPending || isRunning,
            onClick: () => distribute.mutate(),
          }}
        >
          {isRunning && (
            <Progress label={t('console.distributing', 'Distributing templates')} value={(run.progress ?? 0) / 100} />
          )}
          {run?.status === 'failed' && (
            <Problem>
              {t('console.stopped', 'The last run stopped before its end. Start it again: nothing is added twice.')}
            </Problem>
          )}
          {run?.status === 'done' && (
            <section aria-label={t('console.lastRun', 'Last run')} className="grid gap-4">
              <div className="grid grid-cols-3 gap-3">
                <NumberTile label={t('console.templates', 'Templates')} value={created} accent />
                <NumberTile label={t('console.workspaces', 'Workspaces')} value={updated} />
                <NumberTile label={t('console.errors', 'Failed')} value={failed} />
              </div>
              {created + failed === 0 && (
                <p className="text-sm text-muted-foreground">
                  {t('console.nothingMissing', 'No workspace lacked anything')}
                </p>
              )}
              <ul className="text-sm">
                {run.result.sets.map(({ name, templates, workspaces }) => (
                  <li key={name} className="flex justify-between gap-4 border-b py-1.5 last:border-0">
                    <span>{nameOf(name)}</span>
                    <span className="tnum text-muted-foreground">
                      {t('console.given', '{{templates}} to {{workspaces}} workspaces', { templates, workspaces })}
                    </span>
                  </li>
                ))}
                {run.result.errors.map(({ workspaceId, name, message }) => (
                  <li key={workspaceId} className="border-b py-1.5 text-red-text last:border-0">
                    {name}
                    {colon()}
                    {message}
                  </li>
                ))}
              </ul>
            </section>
          )}
        </Dialog>
      )}
    </>
  )
}
