import { useQuery } from '@tanstack/react-query'
import { ArrowRightLeft, FileSignature, Trash2, UserRoundPlus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { employeesAddress } from '~/shared/people/employee'
import {
  candidateAddress,
  candidateName,
  jobStatus,
  offerAddress,
  outcomes,
  recruitmentAddress,
  type Candidate,
  type PipelineStage,
  type Requisition,
} from '~/modules/people/recruitment/recruitment'
import { candidatesQuery, stagesQuery } from '~/modules/people/recruitment/recruitmentData'
import { useCandidateChanges } from '~/modules/people/recruitment/useRecruitment'
import { useStageName } from '~/modules/people/recruitment/useStageName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Board } from '~/shared/ui/Board'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { toneClasses } from '~/shared/ui/tones'
import { CandidateCard } from './CandidateCard'
import { RejectDialog } from './RejectDialog'

type Props = { job: Requisition; onAdd: () => void }

/** Everybody who wants a job, in the column of their stage. */
export function CandidateBoard({ job, onAdd }: Props) {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  const { settings: careers } = useWorkspaceSettings('careers_page')
  const stages = useQuery(stagesQuery(job.id))
  const candidates = useQuery(candidatesQuery(job.workspace_id, job.id))
  const failed = t('candidates.failed', 'The candidates could not be loaded')
  if (!stages.data) {
    return (
      <QueryView query={stages} errorTitle={failed} skeleton={<BoardSkeleton />}>
        {() => null}
      </QueryView>
    )
  }
  const known = stages.data
  const isUnseen = jobStatus(job.status) === 'published' && careers.is_open !== true
  return (
    <QueryView query={candidates} errorTitle={failed} skeleton={<BoardSkeleton />}>
      {(all) =>
        all.length === 0 ? (
          <EmptyState
            icon={UserRoundPlus}
            title={t('candidates.empty', 'Nobody has applied yet')}
            text={
              isUnseen
                ? t('candidates.closed', 'People can apply once your careers page is open to everybody')
                : t('candidates.use', 'Publish the ad and share it, or add people who wrote to you')
            }
            actions={
              <>
                {isUnseen && (
                  <Button variant="primary" onClick={() => void navigate(`${recruitmentAddress}?tab=careers`)}>
                    {t('careers.title', 'Careers page')}
                  </Button>
                )}
                <Button onClick={onAdd}>{t('candidate.add', 'Add candidate')}</Button>
              </>
            }
          />
        ) : (
          <Columns stages={known} candidates={all} />
        )
      }
    </QueryView>
  )
}

const columnOf = ({ status, stage_id }: Candidate) => (status === 'active' ? (stage_id ?? '') : status)

function Columns({ stages, candidates }: { stages: PipelineStage[]; candidates: Candidate[] }) {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  const stageName = useStageName()
  const { change, remove } = useCandidateChanges()
  /** Put on "Rejected", and waiting for the reason. */
  const [refused, setRefused] = useState<Candidate>()
  const hire = async (candidate: Candidate) => {
    await change.mutateAsync({ id: candidate.id, changes: { status: 'hired' } })
    showToast({
      title: t('hired.title', '{{name}} is hired', { name: candidateName(candidate) }),
      action: {
        label: t('hired.add', 'Add as employee'),
        onClick: () => void navigate(`${employeesAddress}?new=${candidate.id}`),
      },
    })
  }
  const move = (candidate: Candidate, column: string) => {
    if (column === columnOf(candidate)) return
    if (column === 'rejected') setRefused(candidate)
    else if (column === 'hired') void hire(candidate).catch(() => undefined)
    else change.mutate({ id: candidate.id, changes: { stage_id: column, status: 'active' } })
  }
  const askToDelete = async (candidate: Candidate) => {
    const isSure = await askToConfirm({
      title: t('job.deleteTitle', 'Delete “{{name}}”?', { name: candidateName(candidate) }),
      text: t('candidate.deleteText', 'Scorecards and offers go with it. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(candidate.id)
  }
  const dot = (look: string, opacity = 1) => (
    <span aria-hidden className={`size-2 shrink-0 rounded-full ${look}`} style={{ opacity }} />
  )
  const inColumn = (id: string) => candidates.filter((one) => columnOf(one) === id)
  const column = (id: string, name: string, mark: ReturnType<typeof dot>) => {
    const cards = inColumn(id)
    return { id, name, mark, cards, count: cards.length }
  }
  const columns = [
    ...stages.map(({ id, name }, index) =>
      column(id, stageName(name), dot('bg-primary', 0.4 + (0.6 * (index + 1)) / stages.length)),
    ),
    column('hired', t(outcomes.hired.key, outcomes.hired.english), dot(toneClasses.green.solid)),
    column('rejected', t(outcomes.rejected.key, outcomes.rejected.english), dot(toneClasses.neutral.solid)),
  ]
  return (
    <>
      <Board
        label={t('candidates.title', 'Candidates')}
        columns={columns}
        nameOf={candidateName}
        hrefOf={({ id }) => candidateAddress(id)}
        draw={(candidate) => <CandidateCard candidate={candidate} />}
        placeOf={(candidate, { cards }) => cards.filter((one) => one.applied_at > candidate.applied_at).length}
        onMove={move}
        menuOf={(candidate) => [
          {
            label: t('candidate.moveTo', 'Move to'),
            icon: ArrowRightLeft,
            entries: columns.map(({ id, name, mark }) => ({
              label: name,
              mark,
              checked: id === columnOf(candidate) || undefined,
              onSelect: () => move(candidate, id),
            })),
          },
          {
            label: t('offer.write', 'Write an offer'),
            icon: FileSignature,
            onSelect: () => void navigate(offerAddress({ job: candidate.requisition_id, candidate: candidate.id })),
          },
          'line',
          {
            label: t('common:delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => void askToDelete(candidate),
          },
        ]}
      />
      {refused && (
        <RejectDialog
          candidate={refused}
          onClose={() => setRefused(undefined)}
          isSending={change.isPending}
          onReject={(rejection_reason, mail) =>
            change.mutate(
              { id: refused.id, changes: { status: 'rejected', rejection_reason }, mail },
              { onSuccess: () => setRefused(undefined) },
            )
          }
        />
      )}
    </>
  )
}
