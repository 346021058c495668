/*
 * Lists the runs of automations and opens a sheet with the steps of the one that is clicked.
 * `RunList` keeps only the id of the open run and looks the run up in the query data, then hands
 * it to `RunSheet`. The sheet pairs each stored result with its node from the run's own steps,
 * words it through the catalogue and marks it with an icon. Reasons for failure go through
 * `useFailureWords` in both the list and the sheet.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, Clock, History, SkipForward, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { guardAction } from '~/packages/core/automations/catalogueItems'
import { nodesOf } from '~/packages/core/automations/workflowNode'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { classes } from '~/shared/ui/classes'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { toneClasses } from '~/shared/ui/tones'
import { writeMoment } from '~/shared/ui/times'
import { Moment } from '~/shared/ui/Moment'
import { automationRunsQuery, type AutomationRun } from './automationsData'
import { findNode } from './lanes'
import { RunStatusBadge } from './RunStatusBadge'
import { useFailureWords } from './useFailureWords'
import { useStepWords } from './useStepWords'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'

type Props = { automationId?: string; catalogue: WorkflowCatalogue }

/** What has run, the newest first; each opens with what its steps did. */
export function RunList({ automationId, catalogue }: Props) {
  const { t } = useTranslation('automations')
  const say = useFailureWords()
  const query = useQuery(automationRunsQuery(useWorkspaceId(), automationId))
  const [openId, setOpenId] = useState<string>()
  // Looked up anew at each render, so fresh query data also reaches an open sheet. If the run is
  // no longer in the list, this is undefined and the sheet disappears.
  const opened = query.data?.find(({ id }) => id === openId)
  return (
    <>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('runsFailed', 'The runs could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={History}
            title={t('noRuns', 'Nothing has run yet')}
            text={t('noRunsUse', 'Each run shows here with what its steps did')}
          />
        }
      >
        {(runs) => (
          <ul className="divide-y">
            {runs.map((run) => (
              <li key={run.id}>
                <button
                  type="button"
                  onClick={() => setOpenId(run.id)}
                  className="ring-inset-focus flex w-full flex-wrap items-center gap-x-3 gap-y-1 px-2 py-2.5 text-start text-sm hover:bg-hover sm:flex-nowrap"
                >
                  <span className="min-w-0 flex-1 max-sm:basis-full">
                    <span className="block truncate font-medium">
                      {run.automation?.name ?? t('deletedAutomation', 'Deleted automation')}
                    </span>
                    {run.reason && (
                      <span className="block truncate text-xs text-muted-foreground">{say(run.reason)}</span>
                    )}
                  </span>
                  <RunStatusBadge status={run.status} />
                  <span className="tnum ms-auto w-20 shrink-0 text-end text-xs text-muted-foreground">
                    <Moment value={run.created_at} />
                  </span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {opened && <RunSheet run={opened} catalogue={catalogue} onClose={() => setOpenId(undefined)} />}
    </>
  )
}

/**
 * The states a single step can show. A whole run can also be `running`, which has no mark here;
 * `RunSheet` shows a step that waits for an answer as `pending` instead.
 */
const marks = {
  completed: { icon: Check, tone: 'green' },
  failed: { icon: X, tone: 'red' },
  skipped: { icon: SkipForward, tone: 'neutral' },
  pending: { icon: Clock, tone: 'neutral' },
} as const

type SheetProps = { run: AutomationRun; catalogue: WorkflowCatalogue; onClose: () => void }

/** Each step of a run with what became of it. */
function RunSheet({ run, catalogue, onClose }: SheetProps) {
  const { t, i18n } = useTranslation('automations')
  const say = useFailureWords()
  const words = useStepWords(catalogue)
  const addressOf = useRecordAddress()
  // Read from the run itself, not from the automation, so the sheet does not depend on the
  // automation still being there.
  const nodes = nodesOf(run.steps)
  const fields = catalogue.fieldsOf(nodes)
  // The first node is taken as the trigger. It has its own line above the results, ticked whatever
  // became of the run, and an empty list simply leaves that line out.
  const [trigger] = nodes
  // The record that set the run off. A link needs both its kind and its id, so a run without
  // either shows none.
  const begun = run.entity_type && run.entity_id ? addressOf(run.entity_type, run.entity_id) : undefined
  // Without an address this gives back a value that React does not draw, so callers need no check
  // of their own.
  const open = (address: string | undefined) => address && <TextLink to={address}>{t('open', 'Open')}</TextLink>
  // The reason of the run stands on top only when no result has one; otherwise it is told beside
  // the step. `every` is true for an empty list, so a run that stopped before its first result
  // still shows why.
  return (
    <Sheet title={run.automation?.name ?? t('deletedAutomation', 'Deleted automation')} onClose={onClose}>
      <div className="grid gap-4 p-4 text-sm">
        <p className="flex items-center gap-3">
          <RunStatusBadge status={run.status} />
          <span className="text-muted-foreground">{writeMoment(run.created_at, i18n.language)}</span>
        </p>
        {run.reason && run.results.every(({ reason }) => !reason) && (
          <p className="rounded-lg bg-red-soft px-3 py-2.5 text-red-text">{say(run.reason)}</p>
        )}
        <ol className="grid gap-3">
          {trigger && (
            <li className="flex gap-3">
              <Mark status="completed" />
              <span className="min-w-0 flex-1 pt-0.5">{words.describe(trigger, fields).title}</span>
              {open(begun)}
            </li>
          )}
          {run.results.map((result) => {
            // A result may have no matching node. Title and detail are then empty, and only a name
            // found through `result.action` can still label the line.
            const node = findNode(nodes, result.step)
            const { title = '', detail = '' } = node ? words.describe(node, fields) : {}
            // What follows a question comes with its answer.
            const isAsking = run.status === 'running' && result === run.results.at(-1) && node?.category === guardAction
            // A result that names an action is titled from the catalogue, any other from its node.
            // `skipped` has two wordings, since a guard skips the rest for want of approval and
            // other steps because a condition was not met.
            return (
              <li key={result.place} className="flex gap-3">
                <Mark status={isAsking ? 'pending' : result.status} />
                <span className="min-w-0 flex-1 pt-0.5">
                  <span className="block font-medium">
                    {result.action ? catalogue.find(result.action)?.display_name : title}
                  </span>
                  {detail && <span className="block text-xs wrap-anywhere text-muted-foreground">{detail}</span>}
                  {result.status === 'skipped' && (
                    <span className="block text-xs text-muted-foreground">
                      {node?.category === guardAction
                        ? t('notApproved', 'It was not approved, so the rest was skipped')
                        : t('skipped', 'The condition was not met, so the rest was skipped')}
                    </span>
                  )}
                  {result.reason && <span className="block text-xs text-red-text">{say(result.reason)}</span>}
                </span>
                {result.record && open(addressOf(result.record.kind, result.record.id))}
              </li>
            )
          })}
        </ol>
      </div>
    </Sheet>
  )
}

/**
 * No text stands beside this icon, so the label sits on the icon itself for screen readers.
 */
function Mark({ status }: { status: keyof typeof marks }) {
  const { t } = useTranslation('automations')
  const { icon: Icon, tone } = marks[status]
  const labels = {
    completed: t('common:i18n.completed', 'Completed'),
    failed: t('common:i18n.failed', 'Failed'),
    skipped: t('common:i18n.conditionsNotMet', 'Conditions not met'),
    pending: t('common:i18n.pending', 'Pending'),
  }
  return (
    <span className={classes('flex size-6 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}>
      <Icon size={14} aria-label={labels[status]} />
    </span>
  )
}
