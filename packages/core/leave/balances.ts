import type { Database } from '~/packages/db/database.types'
import { daysAway, type WorkingTime } from './leaveDays'

type Tables = Database['public']['Tables']
type LeaveRequest = Tables['leave_requests']['Row']
export type LeavePolicy = Tables['leave_policies']['Row']
export type LeaveAllowance = Tables['leave_allowances']['Row']

/** Kinds of leave that are counted, with what people have where nobody has said anything. */
export const countedTypes = {
  annual: 20,
  sick: 10,
  hospitalisation: 0,
  maternity: 0,
  paternity: 0,
  compassionate: 3,
  unpaid: 0,
}

export type CountedLeave = keyof typeof countedTypes

export type BalanceLine = {
  leave_type: CountedLeave
  total_days: number
  used_days: number
  remaining_days: number
  carried_over: number
  accrued_to_date: number
  longevity_bonus: number
  accrual_method: string
}

export type LeaveFacts = {
  allowances: Pick<LeaveAllowance, 'leave_type' | 'total_days' | 'carried_over'>[]
  approvedRequests: Pick<LeaveRequest, 'leave_type' | 'start_date' | 'end_date' | 'half_day' | 'recurring_pattern'>[]
  employeeStartDate: string | null
  accrualMethod?: string | null
  arrangementAnnualDays?: number | null
  /** How much of the annual leave the contract lets somebody bring along. */
  arrangementCarriedDays?: number | null
  policies: (Pick<LeavePolicy, 'leave_type'> & Partial<LeavePolicy>)[]
  year: number
  workingTime: WorkingTime
  today: string
}

const toHalves = (days: number) => Math.round(days * 2) / 2

/** How much of a year has passed for somebody, in whole months or fortnights since they began. */
function earnedShare(method: string, { year, today, employeeStartDate: start }: LeaveFacts): number {
  const end = today < `${year + 1}-01-01` ? today : `${year + 1}-01-01`
  const first = start && start > `${year}-01-01` ? start : `${year}-01-01`
  if (end <= first) return 0
  if (method === 'bi_weekly')
    return Math.min(1, Math.floor((Date.parse(end) - Date.parse(first)) / (14 * 86_400_000)) / 26)
  const monthOf = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7))
  const months = monthOf(end) - monthOf(first) - (end.slice(8) < first.slice(8) ? 1 : 0)
  return Math.min(1, months / 12)
}

/** Whoever begins during a year has the months that are left of it. */
function firstYearShare({ year, employeeStartDate: start }: LeaveFacts): number {
  if (!start || start.slice(0, 4) !== String(year)) return 1
  return (13 - Number(start.slice(5, 7))) / 12
}

const dayBefore = (day: string) => new Date(Date.parse(day) - 86_400_000).toISOString().slice(0, 10)

/** What somebody has left of each kind of leave in a year. */
export function computeLeaveBalances(facts: LeaveFacts): BalanceLine[] {
  const {
    allowances,
    approvedRequests,
    employeeStartDate: start,
    arrangementAnnualDays,
    policies,
    year,
    workingTime,
  } = facts
  return (Object.entries(countedTypes) as [CountedLeave, number][]).map(([leave_type, usual]) => {
    const requests = approvedRequests.filter((request) => request.leave_type === leave_type)
    // A day that was asked for twice is taken once.
    const usedBefore = (end: string) => {
      const taken = new Map<string, number>()
      for (const request of requests) {
        const until = { ...request, end_date: request.end_date < end ? request.end_date : dayBefore(end) }
        for (const day of daysAway(until, workingTime, year)) {
          taken.set(day, Math.min(1, (taken.get(day) ?? 0) + (request.half_day ? 0.5 : 1)))
        }
      }
      return [...taken.values()].reduce((sum, share) => sum + share, 0)
    }
    const used_days = usedBefore(`${year + 1}-01-01`)
    if (leave_type === 'unpaid') {
      const none = { total_days: 0, remaining_days: 0, carried_over: 0, accrued_to_date: 0, longevity_bonus: 0 }
      return { ...none, leave_type, used_days, accrual_method: 'none' }
    }
    const policy = policies.find((one) => one.leave_type === leave_type)
    const allowance = allowances.find((one) => one.leave_type === leave_type)
    const arranged = leave_type === 'annual' ? arrangementAnnualDays : undefined
    const base = policy?.default_days ?? allowance?.total_days ?? arranged ?? usual
    const years = start ? Math.max(0, year - Number(start.slice(0, 4))) : 0
    const longevity_bonus =
      leave_type === 'annual' ? Math.floor(years / 5) * (policy?.bonus_days_per_five_years ?? 0) : 0
    const total_days = base + longevity_bonus
    const accrual_method = policy?.accrual_type ?? facts.accrualMethod ?? 'monthly'
    const grows = accrual_method === 'monthly' || accrual_method === 'bi_weekly'
    const isToCome = start !== null && start > `${year}-12-31`
    const share = grows
      ? earnedShare(accrual_method, facts)
      : isToCome
        ? 0
        : policy?.prorate_first_year
          ? firstYearShare(facts)
          : 1
    const accrued_to_date = toHalves(total_days * share)
    const brought = Math.min(allowance?.carried_over ?? 0, policy?.carry_over_max ?? Infinity)
    // What is brought along and not used in time is lost.
    const months = policy?.carry_over_expiry_months
    const expiry = months && new Date(Date.UTC(year, months, 1)).toISOString().slice(0, 10)
    const carried_over = expiry && facts.today >= expiry ? Math.min(brought, usedBefore(expiry)) : brought
    const remaining_days = Math.max(accrued_to_date + carried_over - used_days, 0)
    return {
      leave_type,
      total_days,
      used_days,
      remaining_days,
      carried_over,
      accrued_to_date,
      longevity_bonus,
      accrual_method,
    }
  })
}

/** What somebody brings along into the next year, of each kind whose rule lets them, or else of annual leave their contract. */
export function carriedInto(year: number, facts: Omit<LeaveFacts, 'year' | 'today'>) {
  return computeLeaveBalances({ ...facts, year: year - 1, today: `${year}-01-01` }).flatMap(
    ({ leave_type, remaining_days }) => {
      const policy = facts.policies.find((one) => one.leave_type === leave_type)
      const arranged = leave_type === 'annual' ? facts.arrangementCarriedDays : undefined
      const most = policy ? policy.carry_over_max : arranged
      return most ? [{ leave_type, carried_over: Math.min(remaining_days, most) }] : []
    },
  )
}
