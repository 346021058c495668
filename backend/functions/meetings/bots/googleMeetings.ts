import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import type { Sql } from '~/backend/server/database/database'
import type { GoogleEvent } from '~/packages/core/meetings/calendarMeeting'

const calendar = 'https://www.googleapis.com/calendar/v3/calendars/primary/events'
type Place = { workspaceId: string; userId: string }

/** What stands in the person's Google Calendar; null where they have connected none. Throws where it can't be read. */
export async function googleMeetings(
  backend: Backend,
  place: Place,
  from: Date,
  until: Date,
): Promise<GoogleEvent[] | null> {
  try {
    const google = await connectionTo(backend, 'google-calendar', place)
    const query = new URLSearchParams({
      timeMin: from.toISOString(),
      timeMax: until.toISOString(),
      singleEvents: 'true',
      orderBy: 'startTime',
      maxResults: '50',
    })
    const answer = await google.fetch(`${calendar}?${query}`)
    if (!answer.ok) throw new ConnectionProblem('unreachable', 'Google Calendar')
    const { items = [] } = (await answer.json()) as { items?: GoogleEvent[] }
    return items.filter(({ status }) => status !== 'cancelled')
  } catch (error) {
    if (error instanceof ConnectionProblem && error.trouble === 'missing') return null
    throw error
  }
}

/** The addresses of everybody in a workspace. */
export async function colleaguesIn(sql: Sql, workspaceId: string): Promise<Set<string>> {
  const rows = await sql.query<{ email: string }>(
    `select lower(p.email) as email from memberships m join profiles p on p.user_id = m.user_id
     where m.workspace_id = $1 and is_live(m) and p.email is not null`,
    [workspaceId],
  )
  return new Set(rows.map(({ email }) => email))
}

/** One event as it stands there now; null for one that is gone or called off. */
export async function googleMeeting(backend: Backend, place: Place, id: string): Promise<GoogleEvent | null> {
  const google = await connectionTo(backend, 'google-calendar', place)
  const answer = await google.fetch(`${calendar}/${encodeURIComponent(id)}`)
  if (answer.status === 404 || answer.status === 410) return null
  if (!answer.ok) throw new Error(`Google Calendar answered with ${answer.status}`)
  const event = (await answer.json()) as GoogleEvent
  return event.status === 'cancelled' ? null : event
}
