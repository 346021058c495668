import { useQuery } from '@tanstack/react-query'
import { ArrowRightLeft, FileSignature, FileText, SearchX, ShieldCheck, UserRound, UserRoundPlus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { openHrFile } from '~/modules/people/services/openHrFile'
import { employeeAddress, employeesAddress } from '~/shared/people/employee'
import {
  candidateName,
  jobAddress,
  offerAddress,
  outcomes,
  recruitmentAddress,
} from '~/modules/people/recruitment/recruitment'
import { candidateQuery, stagesQuery, type WholeCandidate } from '~/modules/people/recruitment/recruitmentData'
import { OfferBadge } from '~/modules/people/recruitment/OfferBadge'
import { OfferMenu } from '~/modules/people/recruitment/OfferMenu'
import { RejectDialog } from '~/modules/people/recruitment/job/RejectDialog'
import { useCandidateChanges } from '~/modules/people/recruitment/useRecruitment'
import { usePay } from '~/modules/people/recruitment/usePay'
import { useStageName } from '~/modules/people/recruitment/useStageName'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { TextLink } from '~/shared/ui/TextLink'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { CandidateDetails } from './CandidateDetails'
import { CheckCard } from './CheckCard'
import { Scorecards } from './Scorecards'

const CheckDialog = promptPart(() => import('./CheckDialog').then((file) => file.CheckDialog))

/** One candidate: what they sent, what colleagues think, and what they were offered. */
export function CandidateScreen() {
  const { t } = useTranslation('recruitment')
  const { id = '' } = useParams()
  const query = useQuery(candidateQuery(id))
  const candidate = query.data?.[0]
  if (candidate) return <Opened candidate={candidate} />
  return (
    <Page title={t('candidate.title', 'Candidate')} path={<BackToList href={recruitmentAddress} />}>
      <QueryView query={query} errorTitle={t('candidate.failed', 'This candidate could not be loaded')}>
        {() => <EmptyState icon={SearchX} title={t('candidate.missing', 'This candidate no longer exists')} />}
      </QueryView>
    </Page>
  )
}

function Opened({ candidate }: { candidate: WholeCandidate }) {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  const [isChecking, setChecking] = useState(false)
  const [isRejecting, setRejecting] = useState(false)
  const { change } = useCandidateChanges()
  const { id, job, status, stage_id, cover_letter, cv_path, requisition_id } = candidate
  const { data: stages = [] } = useQuery(stagesQuery(requisition_id))
  const stageName = useStageName()
  const outcome = status === 'hired' || status === 'rejected' ? outcomes[status] : undefined
  const stage = stages.find((one) => one.id === stage_id)?.name
  const [record] = candidate.employees
  // Whoever has accepted an offer is to get a record, and not another offer.
  const joins = status === 'hired' || (status === 'active' && candidate.offers.some((one) => one.status === 'accepted'))
  const offer = {
    icon: FileSignature,
    label: t('offer.write', 'Write an offer'),
    open: () => void navigate(offerAddress({ job: requisition_id, candidate: id })),
  }
  return (
    <Page
      title={candidateName(candidate)}
      path={<BackToList href={jobAddress(requisition_id)} label={t('candidate.toJob', 'Go to the job')} />}
      beside={
        outcome ? (
          <StatusBadge
            status={status}
            variant={status === 'hired' ? 'green' : 'neutral'}
            label={t(outcome.key, outcome.english)}
          />
        ) : (
          stage && <StatusBadge status="open" label={stageName(stage)} />
        )
      }
      actions={
        <>
          <MoreMenu
            entries={[
              {
                label: t('candidate.moveTo', 'Move to'),
                icon: ArrowRightLeft,
                entries: [
                  ...stages.map((one) => ({
                    label: stageName(one.name),
                    checked: (status === 'active' && one.id === stage_id) || undefined,
                    onSelect: () => change.mutate({ id, changes: { stage_id: one.id, status: 'active' } }),
                  })),
                  {
                    label: t(outcomes.hired.key, outcomes.hired.english),
                    checked: status === 'hired' || undefined,
                    onSelect: () => change.mutate({ id, changes: { status: 'hired' } }),
                  },
                  {
                    label: t(outcomes.rejected.key, outcomes.rejected.english),
                    checked: status === 'rejected' || undefined,
                    onSelect: () => setRejecting(true),
                  },
                ],
              },
              { label: t('check.new', 'Request a check'), icon: ShieldCheck, onSelect: () => setChecking(true) },
              joins && { label: offer.label, icon: offer.icon, onSelect: offer.open },
            ]}
          />
          {!joins ? (
            <HeaderButton icon={offer.icon} label={offer.label} onClick={offer.open} />
          ) : record ? (
            <HeaderButton
              icon={UserRound}
              label={t('hired.open', 'Open employee')}
              onClick={() => void navigate(employeeAddress(record.id))}
            />
          ) : (
            <HeaderButton
              icon={UserRoundPlus}
              label={t('hired.add', 'Add as employee')}
              onClick={() => void navigate(`${employeesAddress}?new=${id}`)}
            />
          )}
        </>
      }
    >
      <div className="grid max-w-page items-start gap-6 lg:grid-cols-[minmax(0,1fr)_320px]">
        <div className="grid gap-6">
          <Card
            title={t('candidate.application', 'Application')}
            actions={
              cv_path && (
                <Button size="sm" icon={FileText} loading={false} onClick={() => openHrFile(cv_path)}>
                  {t('candidate.openCv', 'Open CV')}
                </Button>
              )
            }
          >
            <p className="px-4 pb-4 text-base whitespace-pre-line">
              {cover_letter ?? (
                <span className="text-sm text-muted-foreground">{t('candidate.noLetter', 'No cover letter')}</span>
              )}
            </p>
          </Card>
          <Scorecards candidate={candidate} />
          <CandidateOffers candidate={candidate} />
        </div>
        <div className="grid gap-6">
          <Card title={t('common:details', 'Details')}>
            <div className="px-4 pb-4">
              <p className="pb-2 text-sm">
                <TextLink to={jobAddress(requisition_id)}>{job.title}</TextLink>
              </p>
              <CandidateDetails candidate={candidate} />
            </div>
          </Card>
          <CheckCard candidate={candidate} />
        </div>
      </div>
      {isRejecting && (
        <RejectDialog
          candidate={candidate}
          onClose={() => setRejecting(false)}
          isSending={change.isPending}
          onReject={(rejection_reason, mail) =>
            change.mutate(
              { id, changes: { status: 'rejected', rejection_reason }, mail },
              { onSuccess: () => setRejecting(false) },
            )
          }
        />
      )}
      {isChecking && <CheckDialog candidate={candidate} onClose={() => setChecking(false)} />}
    </Page>
  )
}

function CandidateOffers({ candidate }: { candidate: WholeCandidate }) {
  const { offers, job } = candidate
  const { t } = useTranslation('recruitment')
  const pay = usePay()
  if (offers.length === 0) return null
  return (
    <Card title={t('offers.title', 'Offers')} count={offers.length}>
      <ul className="pb-2">
        {offers.map((offer) => {
          const { id, salary, decline_reason, sent_at, created_at } = offer
          return (
            <CardRow key={id}>
              <span className="min-w-0 flex-1">
                <span className="tnum font-medium">{pay(offer, salary) || '—'}</span>
                {decline_reason && <span className="block text-muted-foreground wrap-anywhere">{decline_reason}</span>}
              </span>
              <span className="text-muted-foreground">
                <Day value={sent_at ?? created_at} />
              </span>
              <OfferBadge offer={offer} />
              <OfferMenu offer={offer} name={candidateName(candidate)} job={job.title} />
            </CardRow>
          )
        })}
      </ul>
    </Card>
  )
}
