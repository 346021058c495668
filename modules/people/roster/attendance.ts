import { Check, Clock, LogIn, TriangleAlert, UserX } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'

export type AttendanceState = 'scheduled' | 'clocked_in' | 'late' | 'no_show' | 'completed'

export const attendanceStates: States<AttendanceState> = {
  scheduled: { label: text('roster:state.scheduled', 'Scheduled'), icon: Clock, tone: 'teal' },
  clocked_in: { label: text('roster:state.in', 'In'), icon: LogIn, tone: 'green' },
  late: { label: text('roster:state.late', 'Late'), icon: TriangleAlert, tone: 'amber' },
  no_show: { label: text('roster:state.missing', 'Missing'), icon: UserX, tone: 'red' },
  completed: { label: text('roster:state.done', 'Done'), icon: Check, tone: 'neutral' },
}

type Assigned = { status: string; actual_start: string | null; shift: { start_time: string } | null }

/** So many minutes after the start somebody is late, or missing. */
const [lateAfter, missingAfter] = [5, 30]

const minuteOf = (date: Date) => date.getHours() * 60 + date.getMinutes()

/** Whether somebody came to a shift. It compares hours alone: ask it for shifts of today. */
export function deriveAttendanceState({ status, actual_start, shift }: Assigned, now = new Date()): AttendanceState {
  const [hours = 0, minutes = 0] = shift?.start_time.split(':').map(Number) ?? []
  const start = hours * 60 + minutes
  if (status === 'completed' || status === 'no_show') return status
  if (status === 'started') {
    return shift && actual_start && minuteOf(new Date(actual_start)) - start > lateAfter ? 'late' : 'clocked_in'
  }
  const isPlanned = status === 'scheduled' || status === 'confirmed'
  return isPlanned && shift && minuteOf(now) - start > missingAfter ? 'no_show' : 'scheduled'
}

/** The same for any day: what lies ahead is simply scheduled, and who never came is missing once the day is over. */
export function attendanceOn(assigned: Assigned & { date: string }, today: string, now = new Date()): AttendanceState {
  if (assigned.date === today) return deriveAttendanceState(assigned, now)
  const isOpen = assigned.status === 'scheduled' || assigned.status === 'confirmed'
  if (assigned.date < today && isOpen) return 'no_show'
  return isOpen ? 'scheduled' : deriveAttendanceState(assigned, now)
}

type Planned = { status: string; shift: { start_time: string; end_time: string } | null }

/** Whether a shift of the day before goes on past midnight. Whoever is still in can finish it, however late that is. */
export function goesOn({ status, shift }: Planned, now = new Date()): boolean {
  if (!shift || shift.end_time > shift.start_time) return false
  const [hours = 0, minutes = 0] = shift.end_time.split(':').map(Number)
  return status === 'started' || minuteOf(now) < hours * 60 + minutes
}
