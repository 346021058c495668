import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { recordQuery } from '~/shared/records/recordQuery'

const key = 'scheduling-sessions'

/** Where the organiser sees who has time. */
export const timesAddress = (id: string) => `/intelligence/calendar/times/${id}`

/** A week in which somebody looks for a time, with the hours of those who have answered. */
export const schedulingSessionQuery = (workspaceId: string, id: string) =>
  recordQuery(key, workspaceId, id, () =>
    backendClient
      .from('mail_scheduling_sessions')
      .select('*, participants:mail_group_participants(id, name, email, timezone, available_slots)'),
  )

export type SchedulingSession = AnswerOf<typeof schedulingSessionQuery>

type NewSession = {
  id: string
  workspace_id: string
  title: string
  first_day: string
  timezone: string
  invited: string[]
  colleagues: string[]
}

/** Begins to ask. Repeated with the same id it changes nothing. */
export async function askForTimes(session: NewSession): Promise<void> {
  await backendClient
    .from('mail_scheduling_sessions')
    .upsert(session, { onConflict: 'id', ignoreDuplicates: true })
    .throwOnError()
}
