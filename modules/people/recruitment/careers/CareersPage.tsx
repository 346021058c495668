import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, CircleCheck } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RecruitmentText } from '~/modules/people/recruitment/RecruitmentText'
import { usePay } from '~/modules/people/recruitment/usePay'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { ClosedLink, LinkEnded } from '~/shared/sharing/ClosedLink'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { ApplyForm } from './ApplyForm'
import { jobsPageQuery, type JobsPage, type OpenJob } from './openJobs'
import { useJobFacts } from './useJobFacts'

const isClosed = (error: unknown) =>
  typeof error === 'object' && error !== null && 'status' in error && error.status === 404

/** Where anybody reads which jobs a company has, and applies for one. */
export function CareersPage({ token }: { token: string }) {
  const { t } = useTranslation('jobs')
  const query = useQuery(jobsPageQuery(token))
  const { data: page } = query
  if (!page) {
    if (isClosed(query.error)) return <LinkEnded />
    return (
      <ClosedLink>
        {query.isError && (
          <ErrorState title={t('failed', 'The page could not be loaded')} onRetry={() => void query.refetch()} />
        )}
      </ClosedLink>
    )
  }
  return (
    <CustomerFrame
      isPublic
      title={t('titleOf', 'Jobs at {{company}}', { company: page.workspace.name })}
      workspace={page.workspace}
    >
      <Jobs page={page} workspace={token} />
    </CustomerFrame>
  )
}

/** The job that the address names, so that a link opens it and the way back leads to the list. */
function useOpenedJob() {
  const read = () => new URLSearchParams(location.search).get('job')
  const [id, setId] = useState(read)
  useEffect(() => {
    const follow = () => setId(read())
    window.addEventListener('popstate', follow)
    return () => window.removeEventListener('popstate', follow)
  }, [])
  const open = (next: string | null) => {
    history.pushState(null, '', next ? `?job=${next}` : location.pathname)
    setId(next)
    scrollTo(0, 0)
  }
  return [id, open] as const
}

function Jobs({ page, workspace }: { page: JobsPage; workspace: string }) {
  const { t } = useTranslation('jobs')
  const [id, open] = useOpenedJob()
  const job = page.jobs.find((one) => one.id === id)
  if (job)
    return (
      <Job key={job.id} job={job} country={page.workspace.country} workspace={workspace} onBack={() => open(null)} />
    )
  return (
    <main className="mx-auto w-full max-w-form px-4 py-10 md:px-6 md:py-16">
      <h1 className="heading text-3xl">{t('titleOf', 'Jobs at {{company}}', { company: page.workspace.name })}</h1>
      {id && (
        <output className="mt-4 block rounded-md bg-amber-soft px-4 py-3 text-amber-text">
          {t('noLongerOpen', 'This job is no longer open')}
        </output>
      )}
      {page.intro && <p className="mt-4 text-lg whitespace-pre-line text-muted-foreground">{page.intro}</p>}
      {page.jobs.length === 0 ? (
        <p className="mt-10 rounded-lg border bg-card px-6 py-10 text-center text-muted-foreground">
          {t('none', 'No jobs are open right now. Check back later')}
        </p>
      ) : (
        <ul className="mt-10 divide-y rounded-lg border bg-card">
          {page.jobs.map((one) => (
            <JobRow key={one.id} job={one} onOpen={() => open(one.id)} />
          ))}
        </ul>
      )}
    </main>
  )
}

function JobRow({ job, onOpen }: { job: OpenJob; onOpen: () => void }) {
  return (
    <li>
      <button
        type="button"
        onClick={onOpen}
        className="ring-inset-focus flex w-full items-center gap-4 rounded-lg px-5 py-4 text-start hover:bg-hover"
      >
        <span className="min-w-0 flex-1">
          <span className="block text-lg font-medium">{job.title}</span>
          <span className="mt-1 block text-sm text-muted-foreground">{useJobFacts(job).join(' · ')}</span>
        </span>
        <ChevronRight size={20} aria-hidden className="shrink-0 text-muted-foreground rtl:-scale-x-100" />
      </button>
    </li>
  )
}

type JobProps = { job: OpenJob; workspace: string; country: string | null | undefined; onBack: () => void }

function Job({ job, workspace, country, onBack }: JobProps) {
  const { t } = useTranslation('jobs')
  const [step, setStep] = useState<'read' | 'apply' | 'done'>('read')
  const pay = usePay()
  const facts = [...useJobFacts(job), pay(job, job.salary_min, job.salary_max)].filter(Boolean)
  return (
    <main className="mx-auto w-full max-w-read px-4 py-8 md:px-6 md:py-12">
      <span className="-ms-2.5">
        <Button variant="ghost" icon={ChevronLeft} onClick={onBack}>
          {t('all', 'All jobs')}
        </Button>
      </span>
      <h1 className="heading mt-4 text-3xl wrap-break-word">{job.title}</h1>
      <p className="mt-3 text-muted-foreground">{facts.join(' · ')}</p>
      {step === 'done' ? (
        <div className="mt-10 rounded-lg border bg-card px-6 py-10 text-center">
          <CircleCheck size={28} aria-hidden className="mx-auto text-green-text" />
          <output className="heading mt-4 block text-xl">{t('applied', 'Your application has arrived')}</output>
          <p className="mt-2 text-muted-foreground">{t('appliedText', 'We read it and get back to you by email.')}</p>
        </div>
      ) : step === 'apply' ? (
        <ApplyForm {...{ job, workspace, country }} onApplied={() => setStep('done')} />
      ) : (
        <>
          {job.ad_content && (
            <div className="mt-8 text-lg">
              <RecruitmentText text={job.ad_content.replace(/^#{1,3} .*\n+/, '')} />
            </div>
          )}
          {[
            { title: t('requirements', 'What you bring'), text: job.requirements },
            { title: t('benefits', 'Benefits'), text: job.benefits },
          ].map(
            ({ title, text }) =>
              text && (
                <section key={title} className="mt-8">
                  <h2 className="text-lg font-semibold">{title}</h2>
                  <p className="mt-2 text-lg whitespace-pre-line">{text}</p>
                </section>
              ),
          )}
          <div className="mt-10">
            <Button variant="primary" size="lg" onClick={() => setStep('apply')}>
              {t('apply', 'Apply for this job')}
            </Button>
          </div>
        </>
      )}
    </main>
  )
}
