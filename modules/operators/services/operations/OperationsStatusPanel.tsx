/*
 * Draws the long runs from one polled query, which `sortRuns` splits into running, failed and
 * done. Each group has its own kind of row, and the buttons of a row go through `useOperation`,
 * which has the list read again afterwards. Dismissed failures are remembered by id across visits,
 * and a change in the set of running ids makes related console lists reload.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Progress } from '~/shared/ui/Progress'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { durationOf, linesOf, operationTexts, sortRuns, writeDuration, type OperationKind } from './operations'
import { lastOperationQuery, operationsQuery, type ListedOperation } from './operationsData'
import { useOperation } from './useOperation'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * One array for all renders, so the default value keeps its identity.
 */
const nothing: string[] = []

/** Long runs of the console: what goes on, what failed, and when each last went well. Nothing shows before the first one. */
export function OperationsStatusPanel() {
  const { t } = useTranslation('rollout')
  const { data = [], dataUpdatedAt } = useQuery(operationsQuery)
  // Each dismissal keeps the last 50 ids and adds its own, so the stored list stays at 51 or
  // fewer.
  const [dismissed, setDismissed] = usePersistedState('zorvex:dismissed_runs', nothing)
  // The time of the last answer serves as "now", so silence is measured against the moment the
  // rows were read and moves on with each poll.
  const { running, failed, done } = sortRuns(data, dataUpdatedAt)
  // Dismissal goes by the id of the run, so a later failure of the same kind under a new id shows
  // again.
  const told = failed.filter(({ id }) => !dismissed.includes(id))
  // Joined into a string because effects compare by identity: a new array on each render would set
  // the effect off each time.
  useRefreshAtEnd(running.map(({ id }) => id).join())
  if (running.length + told.length + done.length === 0) return null
  return (
    <section
      aria-label={t('runs.title', 'Long runs')}
      className="mx-(--part-margin,1rem) mb-4 shrink-0 divide-y rounded-lg border text-sm md:mx-(--part-margin,1.5rem)"
    >
      {running.map((run) => (
        <Running key={run.id} run={run} />
      ))}
      {told.map((run) => (
        <Failed key={run.id} run={run} onDismiss={() => setDismissed((before) => [...before.slice(-50), run.id])} />
      ))}
      {done.length > 0 && <LastRuns runs={done} />}
    </section>
  )
}

/** Whatever lists a run has changed are read again once it has ended. */
function useRefreshAtEnd(running: string) {
  const queryClient = useQueryClient()
  // The work sits in the cleanup, which runs when the string changes. Going from "a,b" to "b"
  // cleans up after "a,b" and reloads the lists, while going from "" to "a" does nothing, as an
  // empty string leaves no cleanup. It also runs when another run joins and when the panel
  // unmounts.
  useEffect(() => {
    if (!running) return
    return () => {
      // Looks at the start of the first key element only, so keys with further parts, such as
      // those of `lastOperationQuery`, are caught too.
      const isOfConsole = ({ queryKey: [list] }: { queryKey: readonly unknown[] }) =>
        /^(edge-function|platform-regions|companion|operation-progress)/.test(String(list))
      void queryClient.invalidateQueries({ predicate: isOfConsole })
    }
  }, [running, queryClient])
}

/**
 * An empty subject is filtered out together with its separator. The cast holds because `sortRuns`
 * has dropped rows whose kind has no texts; an unknown kind would throw here.
 */
function useTitle({ kind, subject }: ListedOperation): string {
  const { t } = useTranslation('rollout')
  const { title } = operationTexts[kind as OperationKind]
  return [t(title.key, title.english), subject].filter(Boolean).join(' · ')
}

/**
 * A total of 0 means no share can be worked out, so the ring gets no value and the count is left
 * out. With 30 of 120 the ring gets 0.25 and the line ends in "30 / 120".
 */
function Running({ run }: { run: ListedOperation }) {
  const { t } = useTranslation('rollout')
  // Each row has its own mutation, so only the button that was pressed shows as loading.
  const { stop } = useOperation()
  const title = useTitle(run)
  const { about } = operationTexts[run.kind as OperationKind]
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2.5">
      <Progress variant="ring" label={title} value={run.total > 0 ? run.processed / run.total : undefined} />
      <span className="min-w-0 flex-1 basis-60">
        <span className="flex flex-wrap items-center gap-2 font-medium">
          {t('runs.inProgress', '{{title}} — in progress', { title })} <Elapsed since={run.started_at} />
        </span>
        <span className="block text-xs text-muted-foreground">
          {t(about.key, about.english)} ·{' '}
          <MarkedText
            text={t('runs.started', 'Started {{when}}')}
            values={{ when: <Moment value={run.started_at} /> }}
          />
          {run.total > 0 && ` · ${run.processed} / ${run.total}`}
        </span>
      </span>
      <Button
        size="sm"
        loading={stop.isPending}
        aria-label={t('runs.stopIt', 'Stop: {{title}}', { title })}
        onClick={() => stop.mutate(run.id)}
      >
        {t('runs.stop', 'Stop')}
      </Button>
    </div>
  )
}

function Elapsed({ since }: { since: string }) {
  const { t, i18n } = useTranslation('rollout')
  // `Date.now` is handed over uncalled, so React calls it once for the first value.
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  // A browser clock that lags behind `started_at` gives a negative span, which `writeDuration`
  // shows as zero seconds.
  const time = writeDuration(now - Date.parse(since), i18n.language)
  return <StatusBadge status="running" variant="blue" label={t('runs.running', 'Running {{time}}', { time })} />
}

function Failed({ run, onDismiss }: { run: ListedOperation; onDismiss: () => void }) {
  const { t } = useTranslation('rollout')
  const { begin } = useOperation()
  const title = useTitle(run)
  // The list carries no errors, so they are fetched apart. The query asks for the newest run of
  // this kind and subject, which is the one shown here, as `sortRuns` keeps no older ones.
  const { data: whole } = useQuery(lastOperationQuery(run.kind, run.subject))
  // Empty while the query is loading; after that at most the last three lines.
  const reasons = linesOf(whole?.errors).slice(-3)
  // Repeats the run with the same subject, operation and wishes. Once the new run is listed it is
  // the newest of its kind and subject, so this row gives way to it.
  const again = () =>
    begin.mutate({
      kind: run.kind as OperationKind,
      subject: run.subject,
      operation: run.operation,
      wishes: jsonObject(run.wishes),
    })
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2.5">
      <StatusBadge status="failed" variant="red" label={t('runs.failed', 'Failed')} />
      <span className="min-w-0 flex-1 basis-60">
        {title} · <Moment value={run.started_at} />
        {reasons.length > 0 && <span className="block wrap-anywhere text-red-text">{reasons.join(' · ')}</span>}
      </span>
      <Button
        size="sm"
        loading={begin.isPending}
        aria-label={t('runs.retryIt', 'Try again: {{title}}', { title })}
        onClick={again}
      >
        {t('common:tryAgain', 'Try again')}
      </Button>
      <Button
        size="sm"
        variant="ghost"
        aria-label={t('runs.dismissIt', 'Dismiss: {{title}}', { title })}
        onClick={onDismiss}
      >
        {t('runs.dismiss', 'Dismiss')}
      </Button>
    </div>
  )
}

/**
 * The heading is the first child and the newest run the second, so hiding from the third child on
 * leaves one run on narrow screens. This relies on the newest-first order from `sortRuns`.
 */
function LastRuns({ runs }: { runs: ListedOperation[] }) {
  const { t } = useTranslation('rollout')
  return (
    // On phones the latest one.
    <div className="flex flex-wrap gap-x-5 gap-y-1 px-4 py-2 text-xs text-muted-foreground max-md:[&>:nth-child(n+3)]:hidden">
      <span className="font-medium">{t('runs.last', 'Last successful runs')}</span>
      {runs.map((run) => (
        <LastRun key={run.id} run={run} />
      ))}
    </div>
  )
}

function LastRun({ run }: { run: ListedOperation }) {
  const { i18n } = useTranslation('rollout')
  // Undefined without an end time; the start is then shown instead and no duration. The check is
  // against undefined so that a duration of 0 is still written.
  const duration = durationOf(run)
  return (
    <span>
      {useTitle(run)}
      {colon()}
      <Moment value={run.completed_at ?? run.started_at} />
      {duration !== undefined && ` · ${writeDuration(duration, i18n.language)}`}
    </span>
  )
}
