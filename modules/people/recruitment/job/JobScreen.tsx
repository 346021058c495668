import { useQuery } from '@tanstack/react-query'
import { Megaphone, Plus, SearchX } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { JobBadge } from '~/modules/people/recruitment/JobBadge'
import { jobStatus, recruitmentAddress } from '~/modules/people/recruitment/recruitment'
import { requisitionsQuery } from '~/modules/people/recruitment/recruitmentData'
import { useJobChanges } from '~/modules/people/recruitment/useRecruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { CandidateBoard } from './CandidateBoard'
import { JobForm } from './JobForm'
import { JobMenu } from './JobMenu'
import { NewCandidate } from './NewCandidate'

/** One job: who wants it, stage by stage, and its ad. Under "new" a job is written. */
export function JobScreen() {
  const { t } = useTranslation('recruitment')
  const { id = '' } = useParams()
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const [isAdding, setAdding] = useState(false)
  const { change } = useJobChanges()
  const query = useQuery(requisitionsQuery(useWorkspaceId()))
  const back = <BackToList href={recruitmentAddress} label={t('toJobs', 'Go to the job ads')} />
  if (id === 'new') {
    return (
      <Page title={t('job.new', 'New Job Ad')} path={back} width="form">
        <JobForm />
      </Page>
    )
  }
  const job = query.data?.find((one) => one.id === id)
  const isAd = params.get('tab') === 'ad'
  if (!job) {
    return (
      <Page title={t('job.title', 'Job')} path={back}>
        <QueryView query={query} errorTitle={t('job.failed', 'This job could not be loaded')}>
          {() => <EmptyState icon={SearchX} title={t('job.missing', 'This job no longer exists')} />}
        </QueryView>
      </Page>
    )
  }
  return (
    <Page
      title={job.title}
      path={back}
      beside={<JobBadge status={job.status} />}
      scrolls={false}
      actions={
        <>
          {jobStatus(job.status) === 'draft' && (
            <Button
              icon={Megaphone}
              loading={change.isPending}
              onClick={() => change.mutate({ id, status: 'published' })}
            >
              {t('job.publish', 'Publish')}
            </Button>
          )}
          <JobMenu job={job} onDeleted={() => void navigate(recruitmentAddress)} />
          <HeaderButton icon={Plus} label={t('candidate.add', 'Add candidate')} onClick={() => setAdding(true)} />
        </>
      }
    >
      <Tabs
        isPageWide
        label={job.title}
        value={isAd ? 'ad' : 'candidates'}
        onChange={(tab) => setParams(tab === 'ad' ? { tab } : {}, { replace: true })}
        tabs={[
          { value: 'candidates', label: t('candidates.title', 'Candidates'), count: job.candidate_count },
          { value: 'ad', label: t('job.ad', 'Ad') },
        ]}
      />
      {isAd ? (
        <div className="scroll-region">
          <div className="mx-auto max-w-form px-4 md:px-6">
            <JobForm key={job.id} job={job} />
          </div>
        </div>
      ) : (
        <CandidateBoard job={job} onAdd={() => setAdding(true)} />
      )}
      {isAdding && <NewCandidate jobId={job.id} onClose={() => setAdding(false)} />}
    </Page>
  )
}
