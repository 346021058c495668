import { CircleStop } from 'lucide-react'
import { useState } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { paceOf } from './contactMigration'
import type { CurrentRun as Run } from './contactMigrationData'
import { StopMigrationDialog } from './StopMigrationDialog'
import { useStopMigration } from './useContactMigration'

type Props = {
  run: Run
  /** When its figures were read. */
  readAt: number
  here: number
  source: number | null | undefined
  mayStop: boolean
}

/** The run in progress: how much has come, how fast, and when the rest will be here. */
export function CurrentRun({ run, readAt, here, source, mayStop }: Props) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const problem = useStoredRefusal(run.error_message)
  const [isAsking, setAsking] = useState(false)
  const stop = useStopMigration(() => setAsking(false))
  const left = source === null || source === undefined ? undefined : Math.max(0, source - here)
  const { aMinute, minutesLeft } = paceOf(run, left, new Date(readAt))
  const working = run.workers.filter(({ status }) => status === 'running').length
  const facts = [
    t('migration.fetched', 'Fetched: {{number}}', { number: formatNumber(run.contacts_fetched) }),
    t('migration.speed', '{{number}} a minute', { number: formatNumber(Math.round(aMinute)) }),
    minutesLeft !== undefined &&
      t('migration.left', 'About {{minutes}} min left', {
        minutes: formatNumber(Math.max(1, Math.round(minutesLeft))),
      }),
    working > 0 && t('migration.working', 'Workers: {{number}}', { number: working }),
    run.contacts_failed > 0 &&
      t('migration.withoutAddress', 'Without an address: {{number}}', { number: formatNumber(run.contacts_failed) }),
  ]
  return (
    <section
      aria-label={t('migration.inProgress', 'Migration in progress')}
      className="flex flex-wrap items-center gap-x-4 gap-y-3 rounded-lg border bg-card p-4"
    >
      <div className="grid min-w-0 flex-1 basis-64 gap-2">
        <p className="text-sm font-medium">{t('migration.inProgress', 'Migration in progress')}</p>
        <Progress
          label={t('migration.inProgress', 'Migration in progress')}
          value={source ? here / source : undefined}
        />
        <p className="tnum text-xs text-muted-foreground">{facts.filter(Boolean).join(' · ')}</p>
        {problem && <p className="text-xs text-red-text">{problem}</p>}
      </div>
      {mayStop && (
        <Button icon={CircleStop} onClick={() => setAsking(true)}>
          {t('migration.stop', 'Stop Migration')}
        </Button>
      )}
      {isAsking && (
        <StopMigrationDialog
          open
          onOpenChange={setAsking}
          onConfirm={() => stop.mutate()}
          isStopping={stop.isPending}
        />
      )}
    </section>
  )
}
