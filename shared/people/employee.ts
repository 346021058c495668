import { text, type Text } from '~/packages/core/text'
import type { Database } from '~/packages/db/database.types'

/** Whom the workspace employs, with all that HR knows of them. */
export type Employee = Database['public']['Tables']['employees']['Row']

export const hrAddress = '/hr'
export const employeesAddress = '/hr/employees'
export const employeeAddress = (id: string) => `${employeesAddress}/${id}`
export const ownHrAddress = '/ops/member'
export const ownLeaveAddress = `${ownHrAddress}/leave`
export const leaveAddress = '/hr/leave'
export const hrSetupAddress = '/hr/setup'

export const employmentTypes: Record<string, Text> = {
  full_time: text('staff:type.fullTime', 'Full time'),
  part_time: text('staff:type.partTime', 'Part time'),
  temporary: text('staff:type.temporary', 'Temporary'),
  intern: text('staff:type.intern', 'Apprentice or intern'),
  contractor: text('staff:type.contractor', 'Contractor'),
}

export const payFrequencies: Record<string, Text> = {
  annual: text('staff:per.annual', 'a year'),
  monthly: text('staff:per.monthly', 'a month'),
  weekly: text('staff:per.weekly', 'a week'),
  hourly: text('staff:per.hourly', 'an hour'),
}

/** What somebody earns, as a whole: "€45,000 a year". */
export const payTexts: Record<string, Text> = {
  annual: text('staff:pays.annual', '{{amount}} a year'),
  monthly: text('staff:pays.monthly', '{{amount}} a month'),
  weekly: text('staff:pays.weekly', '{{amount}} a week'),
  hourly: text('staff:pays.hourly', '{{amount}} an hour'),
}

/** At 40 hours a week. */
const timesInMonth: Record<string, number> = { annual: 1 / 12, monthly: 1, weekly: 52 / 12, hourly: (40 * 52) / 12 }

/** What a pay comes to in a month, to compare it with others. */
export const monthlyPay = (amount: number | null, frequency: string | null): number =>
  (amount ?? 0) * (timesInMonth[frequency ?? ''] ?? 1)
