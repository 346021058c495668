/*
 * Shows the job ads of the workspace as a table, or an invitation to write the first one. The
 * outer component reads the ads and deals with loading, failure and emptiness; the inner one gets
 * a filled list and describes how a row looks, as columns and as a compact list entry. Both forms
 * share the badge and the menu, so a change to either of these shows in both.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, UserSearch } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { employmentTypes, monthlyPay } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { JobBadge } from './JobBadge'
import { jobAddress, recruitmentAddress, type Requisition } from './recruitment'
import { requisitionsQuery } from './recruitmentData'
import { usePay } from './usePay'
import { JobMenu } from './job/JobMenu'

/** Every job ad, the newest first. */
export function JobList() {
  const { t } = useTranslation('recruitment')
  // Needed for the button of the empty state, which leads to the form for a new ad. The result of
  // navigate is dropped with void there, since nothing waits for it.
  const navigate = useNavigate()
  return (
    <QueryView
      query={useQuery(requisitionsQuery(useWorkspaceId()))}
      errorTitle={t('jobs.failed', 'The job ads could not be loaded')}
      empty={
        <EmptyState
          icon={UserSearch}
          title={t('jobs.empty', 'No job ads yet')}
          text={t('jobs.use', 'Write an ad, publish it, and follow who applies')}
          actions={
            <Button variant="primary" icon={Plus} onClick={() => void navigate(`${recruitmentAddress}/jobs/new`)}>
              {t('job.new', 'New Job Ad')}
            </Button>
          }
        />
      }
    >
      {(jobs) => <JobTable jobs={jobs} />}
    </QueryView>
  )
}

/** Where people are wanted, what is paid, and how many have applied. */
function JobTable({ jobs }: { jobs: Requisition[] }) {
  const { t, i18n } = useTranslation('recruitment')
  const pay = usePay()
  // Writes numbers in the way of the chosen language: 1200 becomes "1,200" in English and "1.200"
  // in German.
  const count = (value: number) => value.toLocaleString(i18n.language)
  // A kind of work that is not in employmentTypes gives undefined, so the cell stays empty and the
  // code does not fail on a missing key. The column uses this both to show and to sort, so the
  // order follows the translated words.
  const typeOf = ({ employment_type }: Requisition) => {
    const type = employmentTypes[employment_type]
    return type && t(type.key, type.english)
  }
  // The compact entry joins the number of candidates, department and location, and leaves out what
  // is missing: without a location it reads "3 candidates · Studio", with no dot left over at the
  // end. The menu column has no sortBy, as there is nothing in it to compare.
  return (
    <DataTable
      label={t('jobs.title', 'Job ads')}
      rows={jobs}
      nameOf={({ title }) => title}
      columns={[
        {
          id: 'name',
          label: t('job.name', 'Title'),
          width: 200,
          grow: 2,
          sortBy: ({ title }) => title,
          cell: ({ id, title }) => (
            <Link to={jobAddress(id)} className="ring-inset-focus font-medium">
              {title}
            </Link>
          ),
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 110,
          stays: true,
          // Compares the stored status, while the badge shows what jobStatus makes of it.
          sortBy: ({ status }) => status,
          cell: ({ status }) => <JobBadge status={status} />,
        },
        {
          id: 'candidates',
          label: t('candidates.title', 'Candidates'),
          width: 100,
          isEnd: true,
          stays: true,
          // Sorts by the number itself. The written form from count is text, in which "10" would
          // come before "9".
          sortBy: ({ candidate_count }) => candidate_count,
          cell: ({ candidate_count }) => count(candidate_count),
        },
        {
          id: 'positions',
          label: t('jobs.places', 'Positions'),
          width: 90,
          isEnd: true,
          // As with the candidates, the plain number is compared and the written one shown.
          sortBy: ({ positions_count }) => positions_count,
          cell: ({ positions_count }) => count(positions_count),
        },
        {
          id: 'department',
          label: t('job.department', 'Department'),
          width: 130,
          sortBy: ({ department }) => department,
          cell: ({ department }) => department,
        },
        {
          id: 'location',
          label: t('job.location', 'Location'),
          width: 110,
          sortBy: ({ location }) => location,
          cell: ({ location }) => location,
        },
        {
          id: 'pay',
          label: t('pay', 'Pay'),
          width: 190,
          // Pay can be given for different periods, so it is brought to a month before it is
          // compared. The lower end counts; the upper one steps in when the lower is null, so an
          // ad with just a maximum of 4000 is sorted by 4000. A lower end of 0 is kept as 0.
          sortBy: ({ salary_min, salary_max, salary_frequency }) =>
            monthlyPay(salary_min ?? salary_max, salary_frequency),
          // When there is no pay to write, a dash stands in for it, so the cell does not look as
          // if it had failed to load.
          cell: (job) => <span className="tnum">{pay(job, job.salary_min, job.salary_max) || '—'}</span>,
        },
        { id: 'type', label: t('staff:typeLabel', 'Kind of work'), width: 130, sortBy: typeOf, cell: typeOf },
        { id: 'menu', label: '', width: 56, grow: 0, stays: true, isEnd: true, cell: (job) => <JobMenu job={job} /> },
      ]}
      listRow={(job) => ({
        href: jobAddress(job.id),
        title: job.title,
        detail: [
          t('jobs.candidates', {
            defaultValue_one: '{{count}} candidate',
            defaultValue_other: '{{count}} candidates',
            count: job.candidate_count,
          }),
          job.department,
          job.location,
        ]
          .filter(Boolean)
          .join(' · '),
        badge: <JobBadge status={job.status} />,
        menu: <JobMenu job={job} />,
      })}
    />
  )
}
