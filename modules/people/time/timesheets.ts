import { Check, CircleHelp, Send } from 'lucide-react'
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
