/*
 * Lists background jobs that are late or have been given up, with the last error and the workspace
 * they belong to. One query without parameters feeds the table, and the type of a row is derived
 * from that query. `badge` and `nameOf` are shared by the columns and by `listRow`, so a job has
 * the same name and state in both forms.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'

const stuckJobsQuery = backendQuery(['stuck-jobs'], () => backendClient.rpc('get_stuck_jobs'))
/**
 * Follows what the query returns, so a changed column shows up as a type error here. `NonNullable`
 * is needed because `queryFn` is optional in the type, and `[number]` takes one row of the array.
 */
type Job = Awaited<ReturnType<NonNullable<typeof stuckJobsQuery.queryFn>>>[number]

/** What the server should have done by now, and has not. */
export function StuckJobs() {
  const { t } = useTranslation('admin')
  // Two states only: a job that is not given up counts as late.
  const badge = ({ is_given_up }: Job) =>
    is_given_up ? (
      <StatusBadge status="given up" variant="red" label={t('jobs.givenUp', 'Given up')} />
    ) : (
      <StatusBadge status="late" variant="amber" label={t('jobs.late', 'Late')} />
    )
  // For reading only: 'clean-old-files' becomes 'clean old files'.
  const nameOf = ({ name }: Job) => name.replaceAll('-', ' ')
  return (
    <QueryView
      query={useQuery(stuckJobsQuery)}
      errorTitle={t('jobs.failed', 'The jobs could not be loaded')}
      empty={<EmptyState icon={CircleCheck} title={t('jobs.none', 'Nothing is late')} />}
    >
      {(jobs) => (
        <DataTable
          label={t('jobs.title', 'Jobs')}
          rows={jobs}
          nameOf={nameOf}
          columns={[
            {
              id: 'name',
              label: t('jobs.what', 'Job'),
              width: 200,
              sortBy: nameOf,
              // The capital comes from CSS alone, so the text that is sorted and given to
              // `listRow` keeps its own case.
              cell: (job) => <span className="font-medium first-letter:uppercase">{nameOf(job)}</span>,
            },
            {
              id: 'status',
              label: t('common:statusLabel', 'Status'),
              width: 110,
              stays: true,
              // False becomes 0 and true 1, so in ascending order late jobs stand before those
              // given up.
              sortBy: ({ is_given_up }) => Number(is_given_up),
              cell: badge,
            },
            {
              id: 'why',
              label: t('mailQueue.why', 'Why it failed'),
              width: 260,
              grow: 2,
              cell: ({ last_error }) => last_error,
            },
            {
              id: 'workspace',
              label: t('domains.workspace', 'Workspace'),
              width: 160,
              // A job that belongs to no workspace leaves this cell empty.
              cell: ({ workspace_id, workspace_name }) =>
                workspace_id && <WorkspaceName id={workspace_id} name={workspace_name} />,
            },
            {
              id: 'at',
              label: t('jobs.since', 'Since'),
              width: 110,
              sortBy: ({ created_at }) => created_at,
              cell: ({ created_at }) => <Moment value={created_at} />,
            },
          ]}
          listRow={(job) => ({
            title: nameOf(job),
            end: <Moment value={job.created_at} />,
            detail: job.last_error,
            badge: badge(job),
          })}
        />
      )}
    </QueryView>
  )
}
