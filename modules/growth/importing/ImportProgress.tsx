import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, CircleSlash, CloudOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { RefusalReason } from '~/packages/core/customers/importRows'
import { backendClient } from '~/packages/db/backendClient'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { asRun, importRunQuery, type ImportRun } from './importsData'
import { ImportStepsBar } from './ImportStepsBar'
import { StepFooter } from './StepFooter'

type Props = { runId: string; onAnother: (isDone: boolean) => void; onClose: () => void }

/** How far an import is, and what became of its rows. */
export function ImportProgress({ runId, ...actions }: Props) {
  const { t } = useTranslation('crm')
  const query = useQuery(importRunQuery(runId))
  return (
    <QueryView query={query} errorTitle={t('import.failedToLoad', 'The import could not be loaded')} size="panel">
      {(run) =>
        run ? (
          <Run run={run} {...actions} />
        ) : (
          <EmptyState size="panel" title={t('import.gone', 'This import no longer exists')} />
        )
      }
    </QueryView>
  )
}

function useStopImport() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (id: string) => {
      const stopped = backendClient
        .from('import_runs')
        .update({ status: 'stopped' })
        .eq('id', id)
        .eq('status', 'running')
      const { data } = await stopped.select().maybeSingle().throwOnError()
      if (data) queryClient.setQueryData(importRunQuery(id).queryKey, asRun(data))
    },
    meta: { failureTitle: t('import.notStopped', 'The import could not be stopped') },
  })
}

function Run({ run, onAnother, onClose }: Omit<Props, 'runId'> & { run: ImportRun }) {
  const { t, i18n } = useTranslation('crm')
  const stop = useStopImport()
  const { id, name, status, total, created_count, matched_count, refused_count, refusals } = run
  const isRunning = status === 'running'
  const done = created_count + matched_count + refused_count
  const write = (count: number) => count.toLocaleString(i18n.language)
  const reasons: Record<RefusalReason, string> = {
    nameless: t('import.nameless', 'Without a name'),
    email: t('import.badEmail', 'The email address is not complete'),
  }
  const figures = [
    { label: t('import.new', 'New'), value: write(created_count) },
    { label: t('import.existing', 'Here already'), value: write(matched_count) },
    { label: t('import.refused', 'Not imported'), value: write(refused_count) },
  ]
  return (
    <>
      <ImportStepsBar current={isRunning ? 'running' : 'done'} />
      <Outcome run={run} />
      <FigureStrip figures={figures} />
      {isRunning && (
        <div className="grid gap-2">
          <Progress label={name} value={total ? done / total : undefined} />
          <p className="text-sm text-muted-foreground">
            {t('import.goOn', 'You can close this and go on working. Catch Up shows how far it is.')}
          </p>
        </div>
      )}
      {!isRunning && refusals.length > 0 && (
        <RefusedLines
          title={t('import.refused', 'Not imported')}
          lines={refusals.map((refusal) => ({ ...refusal, reason: reasons[refusal.reason] }))}
          placeOf={run.source === 'csv' ? undefined : (line) => t('import.place', 'No. {{line}}', { line })}
        />
      )}
      <StepFooter>
        {isRunning ? (
          <>
            <Button loading={stop.isPending} onClick={() => stop.mutate(id)}>
              {t('import.stop', 'Stop')}
            </Button>
            <Button variant="primary" onClick={onClose}>
              {t('common:close', 'Close')}
            </Button>
          </>
        ) : (
          <>
            <Button onClick={() => onAnother(status === 'done')}>{t('import.another', 'Import more')}</Button>
            <Button variant="primary" onClick={onClose}>
              {t('common:done', 'Done')}
            </Button>
          </>
        )}
      </StepFooter>
    </>
  )
}

/** What happened, in a sentence or two. */
function Outcome({ run: { name, status, problem, created_count, matched_count, refused_count } }: { run: ImportRun }) {
  const { t } = useTranslation('crm')
  const isEmpty = status === 'done' && created_count + matched_count + refused_count === 0
  const again = t(
    'import.again',
    'What was imported stays. Start it again to bring in the rest: nobody is added twice.',
  )
  const reasons: Record<string, string | undefined> = {
    closed: t('import.closed', 'Its page was closed before the end.'),
    unreachable: t('common:connectionLost', 'The connection to the server was lost.'),
  }
  const [Icon, look, title, words] =
    status === 'running'
      ? [undefined, '', name, undefined]
      : status === 'stopped'
        ? [CircleSlash, 'text-muted-foreground', t('import.stopped', '{{name}}: stopped', { name }), again]
        : status === 'failed'
          ? [
              CloudOff,
              'text-red-text',
              t('import.brokeOff', '{{name}}: interrupted', { name }),
              `${reasons[problem ?? ''] ?? problem ?? ''} ${again}`,
            ]
          : isEmpty
            ? [
                CircleSlash,
                'text-muted-foreground',
                t('import.nothing', 'Nothing was imported'),
                t('hubspot.listEmpty', 'The list "{{name}}" may be empty or in an unsupported format.', { name }),
              ]
            : [CircleCheck, 'text-green-text', t('import.isDone', '{{name}}: imported', { name }), undefined]
  return (
    <output className="block text-sm">
      <span className="flex items-center gap-2 font-medium">
        {Icon && <Icon size={16} className={look} aria-hidden />}
        <span className="min-w-0 truncate">{title}</span>
      </span>
      {words && <span className="mt-1 block text-muted-foreground">{words}</span>}
    </output>
  )
}
