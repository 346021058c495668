import { useQuery } from '@tanstack/react-query'
import { Check, X } from 'lucide-react'
import { leaveTypeLabel } from '~/modules/people/services/leaveTypes'
import { waitingLeaveQuery } from '~/modules/people/services/ownLeave'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { QueryView } from '~/shared/ui/QueryView'
import type { LeaveRequest } from './leave'
import { LeaveDays } from './LeaveDays'
import { useLeaveRequests } from './useLeaveRequests'

type Props = {
  onOpen: (request: LeaveRequest) => void
  /** Nothing at all shows where nobody waits. */ isQuiet?: boolean
}

/** Requests that wait for the person's answer. */
export function WaitingLeave({ onOpen, isQuiet }: Props) {
  const { t } = useTranslation('leave')
  const query = useQuery(waitingLeaveQuery(useWorkspaceId(), useUserId() ?? ''))
  if (isQuiet && !query.data?.length) return null
  return (
    <Card title={t('waitingForMe', 'Waiting for me')} count={query.data?.length}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('failed', 'Leave could not be loaded')}
        empty={
          <p className="px-4 pb-4 text-sm text-muted-foreground">{t('nobodyWaits', 'Nobody waits for your answer')}</p>
        }
      >
        {(requests) => (
          <ul className="divide-y border-t">
            {requests.map((request) => (
              <WaitingRow key={request.id} request={request} onOpen={() => onOpen(request)} />
            ))}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}

function WaitingRow({ request, onOpen }: { request: LeaveRequest; onOpen: () => void }) {
  const { t } = useTranslation('leave')
  const { decideLeaveRequest: decide } = useLeaveRequests()
  const kind = leaveTypeLabel(request.leave_type)
  const answer = (decision: 'approved' | 'rejected') =>
    decide.mutateAsync({ id: request.id, decision }).catch(() => undefined)
  const isAnswering = (decision: string) => decide.isPending && decide.variables.decision === decision
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-2.5 text-sm">
      <button type="button" onClick={onOpen} className="grid min-w-56 flex-1 gap-0.5 rounded-xs text-start">
        <span className="font-medium">
          <Person id={request.user_id} />
        </span>
        <span className="text-muted-foreground">
          {t(kind.key, kind.english)} · <LeaveDays request={request} />
        </span>
        {request.reason && <span className="line-clamp-2 wrap-anywhere">{request.reason}</span>}
      </button>
      <span className="flex gap-2">
        <Button
          size="sm"
          icon={X}
          loading={isAnswering('rejected')}
          disabled={decide.isPending}
          onClick={() => answer('rejected')}
        >
          {t('reject', 'Reject')}
        </Button>
        <Button
          size="sm"
          icon={Check}
          loading={isAnswering('approved')}
          disabled={decide.isPending}
          onClick={() => answer('approved')}
        >
          {t('approve', 'Approve')}
        </Button>
      </span>
    </li>
  )
}
