import { Check, CircleHelp, Send } from 'lucide-react'
import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'

export type TimesheetStatus = 'submitted' | 'approved' | 'returned'

export const timesheetStatuses: States<TimesheetStatus> = {
  submitted: { label: text('time:sheet.submitted', 'Handed in'), icon: Send, tone: 'amber' },
  approved: { label: text('time:sheet.approved', 'Approved'), icon: Check, tone: 'green' },
  returned: { label: text('time:sheet.returned', 'Sent back'), icon: CircleHelp, tone: 'orange' },
}

export const timesheetStatus = (stored: string): TimesheetStatus | undefined =>
  Object.hasOwn(timesheetStatuses, stored) ? (stored as TimesheetStatus) : undefined

type Worked = { start_time: string; end_time: string | null; person: { timezone: string | null } | null }

/** The entries of a week by the days and clocks of whoever worked them, as its total counts them. */
export const entriesOfSheet = <Entry extends Worked>(
  entries: Entry[],
  { period_start, period_end }: { period_start: string; period_end: string },
) =>
  entries
    .map((entry) => {
      const zone = entry.person?.timezone ?? browserZone()
      const start = dateToZonedWallTime(entry.start_time, zone)
      return { ...entry, start, end: dateToZonedWallTime(entry.end_time ?? entry.start_time, zone) }
    })
    .filter(({ start }) => start.date >= period_start && start.date <= period_end)
