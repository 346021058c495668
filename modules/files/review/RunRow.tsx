/*
 * Turns the counters of an analysis into a badge, a line of facts and, while it runs, a bar. The
 * state comes from `runState`, which weighs the stored status against the present time, and the
 * label, the colour, the bar and the buttons all follow from it. The row changes nothing itself:
 * stopping and continuing are left to the handlers it is given.
 */
import { useQuery } from '@tanstack/react-query'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'
import { runState, type AnalysisRun } from '~/modules/files/services/analysis/analysisRuns'

/**
 * A handler that is left out hides its button. `onStop` matters only while the run is in progress,
 * `onGoOn` only once it has stopped.
 */
type Props = { run: AnalysisRun; onStop?: () => void; onGoOn?: () => void }

/** How far an analysis is, or how it ended. */
export function RunRow({ run, onStop, onGoOn }: Props) {
  const { t } = useTranslation('tidy')
  const { data: folders = [] } = useQuery(foldersQuery(run.workspace_id))
  const {
    total_assets: total,
    processed_assets: processed,
    failed_assets: failures,
    suggestions_created: created,
  } = run
  // The stored status alone is not enough: a run that still says `running` but has not been
  // updated for some minutes counts as stopped, which is when Continue can appear.
  const state = runState(run, useNow())
  // Completed with nothing but failures is shown as failed: 0 processed and 3 failed is red, while
  // 2 processed and 1 failed is green, with the failure named among the facts.
  const hasFailed = state === 'completed' && processed === 0 && failures > 0
  const states: Record<string, [string, Tone]> = {
    running: [t('runState.running', 'In progress'), 'blue'],
    stopped: [t('runState.stopped', 'Stopped'), 'orange'],
    cancelled: [t('runState.cancelled', 'Cancelled'), 'neutral'],
    completed: hasFailed ? [t('runState.failed', 'Failed'), 'red'] : [t('runState.completed', 'Done'), 'green'],
  }
  // A state without an entry above shows its raw name in a neutral colour instead of breaking the
  // row.
  const [label, tone] = states[state] ?? [state, 'neutral']
  // Stays undefined while the folders load, or when the run's folder is not among them; the row
  // then says "Files".
  const scope = folders.find(({ id }) => id === run.folder_id)?.name
  // Failed files count as seen: 6 processed and 1 failed of 10 gives "7 of 10 files" and a bar at
  // 0.7. Facts with a count of 0 become `false` and are filtered out before joining.
  const facts = [
    t('runFacts.seen', '{{done}} of {{total}} files', { done: processed + failures, total }),
    created > 0 &&
      t('runFacts.created', '{{count}} suggestions', { count: created, defaultValue_one: '{{count}} suggestion' }),
    failures > 0 && t('runFacts.failed', '{{count}} failed', { count: failures }),
  ]
  return (
    <li className="grid gap-1.5 px-4 py-2.5 text-sm md:px-6">
      <div className="flex min-h-7 flex-wrap items-center gap-x-3 gap-y-1">
        <StatusBadge status={state} label={label} variant={tone} />
        <span className="font-medium">{scope ?? t('someFiles', 'Files')}</span>
        <span className="tnum text-muted-foreground">{facts.filter(Boolean).join(' · ')}</span>
        <span className="ms-auto flex items-center gap-3 text-xs text-muted-foreground">
          <Person id={run.created_by} />
          <Moment value={run.created_at} />
          {state === 'running' && onStop && (
            <Button size="sm" loading={false} onClick={onStop}>
              {t('stop', 'Stop')}
            </Button>
          )}
          {state === 'stopped' && onGoOn && (
            <Button size="sm" onClick={onGoOn}>
              {t('goOn', 'Continue')}
            </Button>
          )}
        </span>
      </div>
      {state === 'running' && total > 0 && <Progress label={label} value={(processed + failures) / total} />}
    </li>
  )
}
