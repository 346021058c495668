import { useQuery } from '@tanstack/react-query'
import { Plus, UserSearch } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { employmentTypes } from '~/modules/people/services/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { JobBadge } from './JobBadge'
import { jobAddress, recruitmentAddress, type Requisition } from './recruitment'
import { requisitionsQuery } from './recruitmentData'
import { payRange } from './payRange'
import { JobMenu } from './job/JobMenu'

/** Every job ad, the newest first. */
export function JobList() {
  const { t } = useTranslation('recruitment')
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
      {(jobs) => (
        <ul aria-label={t('jobs.title', 'Job ads')} className="divide-y border-b">
          {jobs.map((job) => (
            <JobRow key={job.id} job={job} />
          ))}
        </ul>
      )}
    </QueryView>
  )
}

function JobRow({ job }: { job: Requisition }) {
  const { t, i18n } = useTranslation('recruitment')
  const type = employmentTypes[job.employment_type]
  const facts = [
    job.department,
    job.location,
    type && t(type.key, type.english),
    job.positions_count > 1 && t('jobs.wanted', '{{count}} people wanted', { count: job.positions_count }),
  ].filter(Boolean)
  return (
    <li className="relative flex items-center gap-4 py-3 ps-4 pe-3 text-sm hover:bg-hover md:ps-6 md:pe-5">
      <div className="min-w-0 flex-1">
        <Link
          to={jobAddress(job.id)}
          className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
        >
          {job.title}
        </Link>
        <p className="mt-0.5 truncate text-xs text-muted-foreground">{facts.join(' · ')}</p>
      </div>
      <span className="tnum text-muted-foreground max-lg:hidden">{payRange(job, i18n.language)}</span>
      <span className="tnum w-28 text-end text-muted-foreground max-md:hidden">
        {t('jobs.candidates', {
          defaultValue_one: '{{count}} candidate',
          defaultValue_other: '{{count}} candidates',
          count: job.candidate_count,
        })}
      </span>
      <span className="flex w-24 justify-end">
        <JobBadge status={job.status} />
      </span>
      <span className="relative">
        <JobMenu job={job} />
      </span>
    </li>
  )
}
