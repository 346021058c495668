import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { PenLine } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { HealthBadge } from '~/modules/work/services/HealthChoice'
import { SlaBadge } from '~/modules/work/services/SlaBadge'
import { ApprovalStatusChip } from '~/shared/flow/approvals/ApprovalStatusChip'
import { ApprovalType } from '~/shared/flow/approvals/ApprovalType'
import { approvalStatus, approvalSubject, type Approval } from '~/shared/flow/approvals/approvals'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { splitMentions } from '~/shared/writing/comments/mentions'
import { AttendedMeeting } from './AttendedMeeting'
import { decideOlderApproval, type MyRequest, type OlderApproval } from './myWorkData'
import type { MyWork } from './useMyWork'
import { WorkRow } from './WorkRow'
import { partOf, WorkSection } from './WorkSection'

/** What waits for the person from others: each kind by itself. A row opens beside the list. */
export function WaitingSections({ work }: { work: MyWork }) {
  const { t } = useTranslation('essentials')
  const { approvals, toApprove, olderApprovals, requests, drafts, signings, mentions, risks, attended } = work
  const { open, opening } = useOpenSigning()
  if (work.isEmpty) {
    return (
      <p className="mb-8 border-b pb-2 text-sm text-muted-foreground">
        {t('myWork.noneWaits', 'Nobody waits for anything from you')}
      </p>
    )
  }
  return (
    <>
      <WorkSection
        title={t('myWork.approvals', 'Approvals')}
        failed={t('approvals.couldNotLoad', 'Approvals could not be loaded')}
        parts={[
          partOf(approvals, (approval) => (
            <WorkRow
              key={approval.id}
              href={`?approval=${approval.id}`}
              mark={<Person id={approval.requested_by} isFaceOnly />}
              title={approvalSubject(approval)}
              detail={<ApprovalType type={approval.approval_type} />}
              end={<AnswerBy approval={approval} />}
            />
          )),
          partOf(toApprove, (one) => <RequestRow key={one.id} request={one} />),
          partOf(olderApprovals, (one) => <OlderApprovalRow key={one.id} approval={one} />),
        ]}
      />
      <WorkSection
        title={t('myWork.requests', 'Requests')}
        failed={t('myWork.requestsFailed', 'Requests could not be loaded')}
        parts={[partOf(requests, (one) => <RequestRow key={one.id} request={one} />)]}
      />
      <WorkSection
        title={t('myWork.drafts', 'Drafts by bots')}
        failed={t('myWork.draftsFailed', 'Drafts by bots could not be loaded')}
        parts={[
          partOf(drafts, ({ id, task_id, bot, status, task, updated_at }) => (
            <WorkRow
              key={id}
              href={`?task=${task_id}`}
              title={task.title}
              detail={bot}
              end={status === 'failed' ? <StatusBadge status={status} /> : <Day value={updated_at} />}
            />
          )),
        ]}
      />
      <WorkSection
        title={t('myWork.signatures', 'Signatures')}
        failed={t('myWork.signaturesFailed', 'What waits for your signature could not be loaded')}
        parts={[
          partOf(signings, ({ signer_id, name, sender, workspace, expires_at }) => (
            <WorkRow
              key={signer_id}
              title={name}
              detail={[sender, workspace].filter(Boolean).join(comma())}
              end={<Day value={expires_at} />}
              actions={
                <span className="ps-2">
                  <Button size="sm" icon={PenLine} loading={opening === signer_id} onClick={() => open(signer_id)}>
                    {t('myWork.sign', 'Sign')}
                  </Button>
                </span>
              }
            />
          )),
        ]}
      />
      <WorkSection
        title={t('myWork.mentions', 'Mentions')}
        failed={t('myWork.mentionsFailed', 'Mentions could not be loaded')}
        parts={[
          partOf(mentions, ({ id, comment_id, created_at, comment }) => (
            <WorkRow
              key={id}
              href={`?task=${comment?.task?.id}&comment=${comment_id}`}
              mark={<Person id={comment?.created_by} isFaceOnly />}
              title={splitMentions(comment?.content ?? '')
                .map((piece) => (typeof piece === 'string' ? piece : `@${piece.name}`))
                .join('')}
              detail={comment?.task?.title}
              end={<Day value={created_at} />}
            />
          )),
        ]}
      />
      <WorkSection
        title={t('myWork.attended', 'Meetings you attended')}
        failed={t('myWork.attendedFailed', 'Your meetings could not be loaded')}
        parts={[
          partOf(attended, (meeting) => (
            <AttendedMeeting key={meeting.meetingId + meeting.startedAt} meeting={meeting} />
          )),
        ]}
      />
      <WorkSection
        title={t('myWork.goals', 'Goals at risk')}
        failed={t('myWork.goalsFailed', 'Goals could not be loaded')}
        parts={[
          partOf(risks, (risk) => (
            <WorkRow
              key={risk.key_result_id}
              href={`?goal=${risk.key_result_id}`}
              title={risk.key_result_name}
              detail={risk.objective_title}
              end={<HealthBadge health={risk.key_result_health} />}
            />
          )),
        ]}
      />
    </>
  )
}

/** Until when, or that it is too late: the page may have been open for long. */
function AnswerBy({ approval }: { approval: Approval }) {
  const status = approvalStatus(approval, useNow())
  return status === 'expired' ? <ApprovalStatusChip status={status} /> : <Day value={approval.expires_at} />
}

function RequestRow({ request }: { request: MyRequest }) {
  const { id, title, status, requested_by, type, request_number, sla_response_due_at, sla_deadline } = request
  return (
    <WorkRow
      href={`?request=${id}`}
      mark={<Person id={requested_by} isFaceOnly />}
      title={title}
      detail={type?.name ?? request_number}
      end={
        status === 'completed' ? (
          <StatusBadge status={status} />
        ) : (
          <SlaBadge compact dueAt={status === 'new' ? sla_response_due_at : sla_deadline} />
        )
      }
    />
  )
}

/** Older approvals have no page, so they are decided here. */
function OlderApprovalRow({ approval: { id, request_id, request } }: { approval: OlderApproval }) {
  const { t } = useTranslation('essentials')
  const queryClient = useQueryClient()
  const decide = useMutation({
    mutationFn: decideOlderApproval,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['my-older-approvals'] }),
    meta: { failureTitle: t('common:approvals.notDecided', 'Your answer could not be saved') },
  })
  const answer = (p_decision: 'approved' | 'rejected') => decide.mutate({ p_approval_id: id, p_decision })
  return (
    <WorkRow
      href={`?request=${request_id}`}
      mark={<Person id={request?.requested_by} isFaceOnly />}
      title={request?.title ?? ''}
      detail={request?.request_number}
      actions={
        <span className="flex gap-1 ps-2">
          <Button size="sm" variant="ghost" disabled={decide.isPending} onClick={() => answer('rejected')}>
            {t('approvals.reject', 'Reject')}
          </Button>
          <Button size="sm" loading={decide.isPending} onClick={() => answer('approved')}>
            {t('approvals.approve', 'Approve')}
          </Button>
        </span>
      }
    />
  )
}
