import { useQuery } from '@tanstack/react-query'
import { holidaysQuery, leavePoliciesQuery } from '~/modules/people/services/hrRules'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'
import { computeLeaveBalances, type BalanceLine } from '~/packages/core/leave/balances'
import { holidaysIn } from '~/packages/core/leave/leaveDays'
import { leaveByPerson } from './leave'
import { leaveAllowancesQuery, leaveBetweenQuery, type LeavePerson } from './leaveData'

/** Works out what somebody has left in a year; undefined while that is not known yet. */
export function useBalances(chosen?: number) {
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const year = chosen ?? Number(today.slice(0, 4))
  const policies = useQuery(leavePoliciesQuery(workspaceId))
  const allowances = useQuery(leaveAllowancesQuery(workspaceId, year))
  const holidays = useQuery(holidaysQuery(workspaceId))
  const requests = useQuery(leaveBetweenQuery(workspaceId, `${year}-01-01`, `${year}-12-31`))
  const all = [policies, allowances, holidays, requests]
  const approved = leaveByPerson(requests.data?.filter(({ status }) => status === 'approved') ?? [])
  /** Another day than today says what there will be by then. */
  const balancesOf = (person: LeavePerson, day = today): BalanceLine[] =>
    computeLeaveBalances({
      allowances: allowances.data?.filter((one) => one.employee_id === person.employee_id) ?? [],
      approvedRequests: approved.get(person.employee_id) ?? [],
      employeeStartDate: person.start_date,
      accrualMethod: person.accrual_method,
      arrangementAnnualDays: person.annual_leave_days,
      policies: policies.data ?? [],
      year,
      workingTime: { workdays: person.workdays, holidays: holidaysIn(holidays.data ?? [], person.country) },
      today: day,
    })
  const isKnown = all.every(({ data }) => data !== undefined)
  return { year, balancesOf: isKnown ? balancesOf : undefined, failed: all.find(({ data, error }) => error && !data) }
}
