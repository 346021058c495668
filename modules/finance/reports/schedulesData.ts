import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'

export const schedulesQuery = (workspaceId: string) =>
  backendQuery(['report-schedules', workspaceId], () =>
    backendClient
      .from('report_schedules')
      .select('id, report_type, frequency, day_of_month, email_to, format, next_run_date, entity_id')
      .eq('workspace_id', workspaceId)
      .order('created_at'),
  )
export type ReportSchedule = AnswerOf<typeof schedulesQuery>[number]

type NewSchedule = Database['public']['Tables']['report_schedules']['Insert']

/** Answers when it is mailed first. Repeated with the same id it is the same one. */
export async function insertSchedule(schedule: NewSchedule): Promise<string> {
  const kept = backendClient.from('report_schedules').upsert(schedule).select('next_run_date')
  return (await kept.single().throwOnError()).data.next_run_date
}

export const deleteSchedule = (id: string): Promise<void> => deleteRow('report_schedules', id)
