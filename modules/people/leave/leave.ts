import { text, type Text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'
import type { States } from '~/shared/records/states'
import { CircleCheck, CircleSlash, CircleX, Clock } from 'lucide-react'

export type LeaveRequest = Database['public']['Tables']['leave_requests']['Row']
export type LeaveStatus = 'pending' | 'approved' | 'rejected' | 'cancelled'
export const leaveStatuses: States<LeaveStatus> = {
  pending: { label: text('leave:status.pending', 'Waiting'), icon: Clock, tone: 'amber' },
  approved: { label: text('leave:status.approved', 'Approved'), icon: CircleCheck, tone: 'green' },
  rejected: { label: text('leave:status.rejected', 'Rejected'), icon: CircleX, tone: 'red' },
  cancelled: { label: text('leave:status.cancelled', 'Cancelled'), icon: CircleSlash, tone: 'neutral' },
}

export const dayParts: Record<string, Text> = {
  morning: text('leave:part.morning', 'Off morning (AM)'),
  afternoon: text('leave:part.afternoon', 'Off afternoon (PM)'),
  evening: text('leave:part.evening', 'Off evening'),
  custom: text('leave:part.custom', 'Other times'),
}

type PartDay = Pick<LeaveRequest, 'half_day' | 'half_day_period' | 'off_start_time' | 'off_end_time'>
type Translate = (key: string, english: string) => string

const clock = (time: string, locale: string) =>
  new Date(`2024-01-01T${time.slice(0, 5)}`).toLocaleTimeString(locale, { timeStyle: 'short' })

/** Which part of the day somebody is off; nothing for whole days. */
export function halfDayLabel(request: PartDay, t: Translate, locale: string): string | undefined {
  const { half_day, half_day_period: part, off_start_time: from, off_end_time: until } = request
  if (!half_day) return undefined
  if (part === 'custom' && from && until) return `${clock(from, locale)} – ${clock(until, locale)}`
  const known = part && part !== 'custom' ? dayParts[part] : undefined
  return known ? t(known.key, known.english) : t('leave:part.half', 'Half day')
}

/** The requests of each person, by their record. */
export function leaveByPerson(requests: LeaveRequest[]): Map<string, LeaveRequest[]> {
  const people = new Map<string, LeaveRequest[]>()
  for (const request of requests) {
    const own = people.get(request.employee_id ?? '')
    if (own) own.push(request)
    else people.set(request.employee_id ?? '', [request])
  }
  return people
}
