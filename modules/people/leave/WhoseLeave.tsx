import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import type { LeaveRequest } from './leave'
import { leavePeopleQuery } from './leaveData'

/** Who is away: a member of the workspace, or somebody who has no account there. */
export function WhoseLeave({ request: { user_id, employee_id } }: { request: LeaveRequest }) {
  const { data: people } = useQuery({ ...leavePeopleQuery(useWorkspaceId()), enabled: !user_id })
  return <Person id={user_id} formerName={people?.find((one) => one.employee_id === employee_id)?.name} />
}
