import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { LeaveRequest } from './leave'
import { leavePersonQuery } from './leaveData'
import { LeaveFactLines } from './LeaveFactLines'
import { useLeaveFacts } from './useLeaveFacts'

/** How many working days a request takes, and what there is of its kind as long as it waits for an answer. */
export function LengthOfLeave({ request }: { request: LeaveRequest }) {
  const userId = useUserId()
  const { data: [person] = [] } = useQuery(leavePersonQuery(useWorkspaceId(), request.employee_id))
  const { days, left } = useLeaveFacts(person, request)
  if (!person) return null
  const facts = { days, left: request.status === 'pending' ? left : undefined, needsCertificate: false }
  return (
    <div className="grid gap-1 text-sm text-muted-foreground">
      <LeaveFactLines facts={{ ...facts, lateBy: undefined }} isOther={request.user_id !== userId} />
    </div>
  )
}
