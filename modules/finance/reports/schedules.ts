import { localText } from '~/packages/db/textStore'

export type ReportSchedule = {
  id: string
  reportType: string
  frequency: string
  dayOfMonth: number
  emailTo: string
  format: string
  createdAt: string
}

const key = 'scheduledReports'

export function readSchedules(): ReportSchedule[] {
  try {
    const kept: unknown = JSON.parse(localText.get(key) ?? '[]')
    return Array.isArray(kept) ? (kept as ReportSchedule[]) : []
  } catch {
    return []
  }
}

/** False where the browser keeps nothing. */
export const writeSchedules = (schedules: ReportSchedule[]): boolean => localText.set(key, JSON.stringify(schedules))
