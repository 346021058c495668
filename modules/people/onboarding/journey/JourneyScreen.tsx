import { useMutation, useQuery } from '@tanstack/react-query'
import { Check, PartyPopper } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import {
  ownJourneysQuery,
  ownProgressQuery,
  type OwnJourney,
  type Step,
} from '~/modules/people/onboarding/onboardingData'
import { closedAfter } from '~/modules/people/onboarding/steps'
import { ownHrAddress } from '~/shared/people/employee'
import { MemberPage } from '~/shared/people/MemberPage'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { SignaturePad, type SignatureHandle } from '~/shared/signing/SignaturePad'
import { Button } from '~/shared/ui/Button'
import { Problem } from '~/shared/ui/Problem'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { OnboardingStepView } from './OnboardingStepView'
import { useStepEngagement } from './useStepEngagement'

/** The steps with which a new colleague begins. The server keeps where they are, for every device. */
export function JourneyScreen() {
  const { t } = useTranslation('journeys')
  const navigate = useNavigate()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const journeys = useQuery(ownJourneysQuery(workspaceId, userId))
  const progress = useQuery(ownProgressQuery(workspaceId, userId))
  const open = journeys.data?.find(({ status }) => status !== 'completed')
  return (
    <MemberPage title={open?.journey.name ?? t('title', 'Onboarding')}>
      <QueryView query={journeys} errorTitle={t('ownFailed', 'Your onboarding could not be loaded')}>
        {() =>
          open ? (
            <QueryView query={progress}>
              {(steps) => (
                <Walk
                  key={open.id}
                  own={open}
                  done={new Set(steps.filter(({ status }) => status === 'completed').map(({ step_id }) => step_id))}
                />
              )}
            </QueryView>
          ) : (
            <EmptyState
              icon={PartyPopper}
              title={t('own.done', 'You have done all of it')}
              text={t('own.doneText', 'Anything else that waits for you is in My HR')}
              actions={
                <Button variant="primary" onClick={() => void navigate(ownHrAddress)}>
                  {t('own.toHr', 'Open in My HR')}
                </Button>
              }
            />
          )
        }
      </QueryView>
    </MemberPage>
  )
}

type Record = {
  step: string
  seconds?: number
  seen?: number
  isDone?: boolean
  signature?: string
  /** Steps that are passed over with it. */
  closed?: Step[]
}

function Walk({ own, done }: { own: OwnJourney; done: Set<string> }) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  const { mayOpen } = useNavigationSections()
  const steps = own.journey.steps.toSorted((a, b) => a.sort_order - b.sort_order)
  const [chosen, choose] = useState<string>()
  const pad = useRef<SignatureHandle>(null)
  const [isUnsigned, setUnsigned] = useState(false)
  const current = steps.find(({ id }) => id === chosen) ?? steps.find(({ id }) => !done.has(id)) ?? steps[0]
  const record = useMutation({
    mutationFn: async ({ step, seconds = 0, seen, isDone = false, signature, closed = [] }: Record) => {
      // Before the step itself, which ends the journey where nothing else is left.
      await Promise.all(
        closed.map(({ id }) => backendClient.rpc('record_step', { p_step_id: id, p_is_done: true }).throwOnError()),
      )
      const done = { p_is_done: isDone, p_signature: signature }
      await backendClient
        .rpc('record_step', { p_step_id: step, p_seconds: seconds, p_seen: seen, ...done })
        .throwOnError()
    },
    meta: { failureTitle: t('own.notSaved', 'This step could not be saved') },
  })
  const see = useStepEngagement(current?.id, (step, engagement) => record.mutate({ step, ...engagement }))
  if (!current) return null
  const goOn = async () => {
    await refresh('employee_onboarding', 'employee_onboarding_progress')
    choose(undefined)
    document.querySelector('main')?.scrollTo(0, 0)
  }
  const isToSign = current.step_type === 'sign_document' && !done.has(current.id)
  const finish = () => {
    const signature = pad.current?.read()
    if (isToSign && !signature) return setUnsigned(true)
    setUnsigned(false)
    const closed = closedAfter(steps, current, mayOpen).filter(({ id }) => !done.has(id))
    record.mutate({ step: current.id, isDone: true, signature, closed }, { onSuccess: goOn })
  }
  return (
    <div className="pb-8">
      <Progress value={steps.filter(({ id }) => done.has(id)).length / steps.length} label={own.journey.name} />
      <StepList steps={steps} done={done} current={current.id} onChoose={choose} />
      <section aria-label={current.title} className="mt-5 rounded-lg border bg-card px-5 py-6 md:px-8">
        <h2 className="heading text-xl">{current.title}</h2>
        <div className="mt-4 text-base">
          <OnboardingStepView key={current.id} step={current} onPassed={goOn} onSeen={see} />
        </div>
        {isToSign && (
          <div className="mt-6 grid gap-2">
            <h3 className="text-sm font-semibold">{t('own.sign', 'Your signature')}</h3>
            <SignaturePad key={current.id} ref={pad} keepAs={`step-signature:${current.id}`} />
            {isUnsigned && <Problem size="sm">{t('own.unsigned', 'Sign it first')}</Problem>}
          </div>
        )}
        {current.step_type !== 'complete_quiz' && (
          <div className="mt-8 flex justify-end border-t pt-4">
            <Button variant="primary" size="lg" loading={record.isPending && record.variables.isDone} onClick={finish}>
              {t('own.next', 'Done, continue')}
            </Button>
          </div>
        )}
      </section>
    </div>
  )
}

type ListProps = { steps: Step[]; done: Set<string>; current: string; onChoose: (id: string) => void }

/** Every step in a row that scrolls to the current one. */
function StepList({ steps, done, current, onChoose }: ListProps) {
  const row = useRef<HTMLOListElement>(null)
  useEffect(() => {
    const item = row.current?.querySelector<HTMLElement>('[aria-current]')
    if (item) row.current?.scrollTo({ left: item.offsetLeft - row.current.clientWidth / 2 + item.clientWidth / 2 })
  }, [current])
  return (
    <ol
      ref={row}
      className="relative -mx-4 mt-4 flex gap-1.5 overflow-x-auto px-4 [scrollbar-width:none] md:mx-0 md:px-0"
    >
      {steps.map(({ id, title }, index) => (
        <li key={id} className="shrink-0">
          <button
            type="button"
            aria-current={id === current ? 'step' : undefined}
            onClick={() => onChoose(id)}
            className={classes(
              'flex h-8 items-center gap-1.5 rounded-full border px-3 text-xs whitespace-nowrap pointer-coarse:h-10',
              id === current
                ? 'border-primary bg-primary-soft font-medium'
                : 'bg-card text-muted-foreground hover:bg-hover',
            )}
          >
            {done.has(id) ? (
              <Check size={14} aria-hidden className="text-green-text" />
            ) : (
              <span className="tnum">{index + 1}</span>
            )}
            {title}
          </button>
        </li>
      ))}
    </ol>
  )
}
