/*
 * Lists the migration runs of one period in a table and lets a permitted operator reverse a
 * completed one. The list comes from a query, but the row whose id matches the current run is
 * replaced by that fresher object before the table gets it, so its figures can move without the
 * list being read again. Reversing goes from the row menu through a count of the affected contacts
 * and a confirmation to the mutation.
 */
import { useQuery } from '@tanstack/react-query'
import { History, Undo2 } from 'lucide-react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { StateBadge } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { runStates, type Period } from './contactMigration'
import { countRunContacts, runsQuery, type CurrentRun } from './contactMigrationData'
import { useReverseRun } from './useContactMigration'

/**
 * Taken from the query's own answer, so a change to the columns it reads shows up here as a type
 * error.
 */
type Run = AnswerOf<typeof runsQuery>[number]

type Props = {
  period: Period
  /** The run in progress, whose figures are read all the time. */
  current: CurrentRun | undefined
  mayDelete: boolean
}

/** What was brought over when, and how it ended. A finished run can be taken back. */
export function RunsTab({ period, current, mayDelete }: Props) {
  const { t } = useTranslation('admin')
  return (
    <QueryView
      query={useQuery(runsQuery(period))}
      errorTitle={t('migration.runsFailed', 'The runs could not be loaded')}
    >
      {(runs) =>
        runs.length === 0 ? (
          <EmptyState
            icon={History}
            title={t('migration.noRuns', 'No runs in this period')}
            text={t('migration.noRunsText', 'Each migration that you start appears here.')}
          />
        ) : (
          <RunTable runs={runs.map((run) => (run.id === current?.id ? current : run))} mayDelete={mayDelete} />
        )
      }
    </QueryView>
  )
}

/** Why it ended before its time. */
const Note = ({ run }: { run: Run }) => useStoredRefusal(run.error_message)

function RunTable({ runs, mayDelete }: { runs: Run[]; mayDelete: boolean }) {
  const { t } = useTranslation('admin')
  const { formatNumber, formatDate } = useLocaleFormat()
  const reverse = useReverseRun()
  // The start date stands in as the name of a run, in the table, in the list rows and in the
  // question before reversing. Two runs begun on the same day can therefore read alike; the id is
  // what identifies them.
  const nameOf = ({ started_at }: Run) => formatDate(new Date(started_at))
  // The `in` test is what makes the cast sound: a status that `runStates` does not know is passed
  // as undefined, with the raw text still handed over as `stored`.
  const stateOf = ({ status }: Run) => (
    <StateBadge
      states={runStates}
      state={status in runStates ? (status as keyof typeof runStates) : undefined}
      stored={status}
    />
  )
  const askToReverse = async (run: Run) => {
    // A failed count becomes undefined and ends the attempt with a message, so nobody confirms a
    // deletion of unknown size. A count of 0 is a valid answer and still leads to the question.
    const count = await countRunContacts(run.id).catch(() => undefined)
    if (count === undefined) {
      showToast({ kind: 'error', title: t('migration.notCounted', 'The contacts of this run could not be counted') })
      return
    }
    const isMeant = await askToConfirm({
      title: t('migration.reverseAsk', 'Reverse the run of {{day}}?', { day: nameOf(run) }),
      text: t('migration.reverseText', 'Contacts to delete: {{number}}. The next run can bring them back.', {
        number: formatNumber(count),
      }),
      action: t('migration.reverse', 'Reverse'),
      danger: true,
    })
    if (isMeant) reverse.mutate(run.id)
  }
  // Builds one right-aligned number column. The id type admits only keys of a run that begin with
  // `contacts_`, so a mistyped column name does not compile.
  const counter = (id: keyof Run & `contacts_${string}`, label: string) => ({
    id,
    label,
    width: 90,
    isEnd: true,
    cell: (run: Run) => formatNumber(Number(run[id])),
  })
  return (
    <DataTable
      label={t('migration.runs', 'Runs')}
      rows={runs}
      nameOf={nameOf}
      columns={[
        {
          id: 'started_at',
          label: t('migration.startedAt', 'Started'),
          width: 110,
          // Sorts by the stored value rather than by the text that the cell shows.
          sortBy: ({ started_at }) => started_at,
          cell: ({ started_at }) => <Moment value={started_at} />,
        },
        { id: 'status', label: t('common:statusLabel', 'Status'), width: 120, stays: true, cell: stateOf },
        counter('contacts_fetched', t('migration.fetchedHead', 'Fetched')),
        counter('contacts_created', t('migration.createdHead', 'New')),
        counter('contacts_updated', t('migration.updatedHead', 'Updated')),
        counter('contacts_failed', t('migration.failedHead', 'Failed')),
        {
          id: 'last_cursor',
          label: t('migration.position', 'Position'),
          width: 100,
          isEnd: true,
          cell: ({ last_cursor }) => formatNumber(last_cursor),
        },
        {
          id: 'error_message',
          label: t('migration.note', 'Note'),
          width: 220,
          grow: 2,
          // `Note` is a component because it calls a hook: each row then has its own hook call,
          // which a plain function called from this cell could not guarantee.
          cell: (run) => <Note run={run} />,
        },
      ]}
      menuOf={(run) => [
        mayDelete &&
          run.status === 'completed' && {
            label: t('migration.reverseIt', 'Reverse…'),
            icon: Undo2,
            danger: true,
            // The promise is dropped on purpose with `void`, as the menu has no use for it. A
            // failed count is already caught inside.
            onSelect: () => void askToReverse(run),
          },
      ]}
      listRow={(run) => ({
        title: nameOf(run),
        end: formatNumber(run.contacts_fetched),
        detail: run.error_message && <Note run={run} />,
        badge: stateOf(run),
      })}
    />
  )
}
