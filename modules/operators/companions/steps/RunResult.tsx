import { useTranslation } from '~/packages/core/languages/useTranslation'
import { linesOf } from '~/modules/operators/services/operations/operations'
import type { Operation } from '~/modules/operators/services/operations/operationsData'
import { Accordion } from '~/shared/ui/Accordion'
import { Progress } from '~/shared/ui/Progress'

type Props = { run: Operation; isRunning: boolean }

/** How far a run is, and what it has done to each rule or column. */
export function RunResult({ run, isRunning }: Props) {
  const { t } = useTranslation('rollout')
  const { total, processed, succeeded, failed, skipped } = run
  const errors = linesOf(run.errors)
  const lines = linesOf(run.log)
  return (
    <div className="grid gap-2">
      {isRunning && (
        <Progress label={t('apps.progress', 'Progress')} value={total > 0 ? processed / total : undefined} />
      )}
      <p className="tnum text-muted-foreground">
        {t(
          'apps.counts',
          '{{processed}} checked, {{changed}} changed, {{skipped}} left as they are, {{failed}} failed',
          {
            processed,
            changed: succeeded,
            skipped,
            failed,
          },
        )}
      </p>
      {errors.length > 0 && (
        <ul className="max-h-60 overflow-y-auto wrap-anywhere text-red-text">
          {errors.map((error) => (
            <li key={error}>{error}</li>
          ))}
        </ul>
      )}
      {lines.length > 0 && (
        <Accordion
          sections={[
            {
              title: t('apps.log', 'What was done'),
              content: (
                <ul className="mt-1 max-h-60 overflow-y-auto text-xs wrap-anywhere text-muted-foreground">
                  {lines.map((line) => (
                    <li key={line}>{line}</li>
                  ))}
                </ul>
              ),
            },
          ]}
        />
      )}
    </div>
  )
}
