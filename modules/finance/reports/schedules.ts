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

type Owner = { userId: string; workspaceId: string }

const keyOf = ({ userId, workspaceId }: Owner) => `zorvex:report-schedules:${userId}:${workspaceId}`
/** Where an earlier release kept those of everybody at this browser. Whoever opens the page first takes them over. */
const formerKey = 'scheduledReports'

export function readSchedules(owner: Owner): ReportSchedule[] {
  const former = localText.get(formerKey)
  if (former !== null && (localText.get(keyOf(owner)) !== null || localText.set(keyOf(owner), former)))
    localText.remove(formerKey)
  try {
    const kept: unknown = JSON.parse(localText.get(keyOf(owner)) ?? '[]')
    return Array.isArray(kept) ? (kept as ReportSchedule[]) : []
  } catch {
    return []
  }
}

/** False where the browser keeps nothing. */
export const writeSchedules = (owner: Owner, schedules: ReportSchedule[]): boolean =>
  localText.set(keyOf(owner), JSON.stringify(schedules))
