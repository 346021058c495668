import type { Sql } from '~/backend/server/database/database'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import type { Planned, Span } from './availability'

type Entry = {
  user_id: string
  id: string
  start_time: string
  end_time: string
  all_day: boolean | null
  timezone: string | null
  recurrence: string | null
  busy_status: string | null
}
type Days = { user_id: string; start_date: string; end_date: string }
type Leave = Days & { off_from: string | null; off_until: string | null }
type Place = Days & { timezone: string | null }
type Wanted = {
  workspaceId: string
  memberUserIds: string[]
  from: number
  to: number
  /** The event that is being moved holds nobody back. */
  exceptEventId?: string | null
}

/** Spans without those that lie within others. */
function joined(spans: Span[]): Span[] {
  const whole: Span[] = []
  for (const { start, end } of spans.toSorted((one, other) => one.start - other.start)) {
    const last = whole.at(-1)
    if (last && start <= last.end) last.end = Math.max(last.end, end)
    else whole.push({ start, end })
  }
  return whole
}

/**
 * What colleagues have planned between two instants, by their ids. The dates of repeated events are worked out when somebody
 * asks for them: do that after the transaction.
 */
export async function readPlanned(
  sql: Sql,
  { workspaceId, memberUserIds, from, to, exceptEventId }: Wanted,
): Promise<[userId: string, planned: Planned][]> {
  const span = [new Date(from).toISOString(), new Date(to).toISOString()]
  const known = {
    entries: await sql.query<Entry>(
      `select user_id, id, start_time, end_time, all_day, timezone, recurrence, busy_status
       from calendar_of_members($1, $2::uuid[], $3, $4)`,
      [workspaceId, memberUserIds, ...span],
    ),
    leave: await sql.query<Leave>(
      `select user_id, start_date::text, end_date::text, to_char(off_from, 'HH24:MI') as off_from, to_char(off_until, 'HH24:MI') as off_until
       from absences_of($1, $2::uuid[], $3::timestamptz::date - 1, $4::timestamptz::date + 1)
       where status = 'approved'`,
      [workspaceId, memberUserIds, ...span],
    ),
    places: await sql.query<Place>(
      `select user_id, timezone, start_date::text, end_date::text from profile_temporary_locations
       where user_id = any ($1::uuid[]) order by start_date`,
      [memberUserIds],
    ),
    people: await sql.query<{ user_id: string; timezone: string | null; workdays: number[] }>(
      `select p.user_id, p.timezone, coalesce(e.workdays, internal.workdays_of($2)) as workdays
       from profiles p join memberships m on m.user_id = p.user_id and m.workspace_id = $2
       left join employees e on e.user_id = p.user_id and e.workspace_id = $2
       where p.user_id = any ($1::uuid[]) and is_live(m)`,
      [memberUserIds, workspaceId],
    ),
  }
  return known.people.map(({ user_id, timezone, workdays }): [string, Planned] => {
    const own = known.entries.filter((entry) => entry.user_id === user_id && entry.busy_status !== 'free')
    // A birthday or a day of the kiln takes nobody's time, unless they say so.
    const timed = own.filter((entry) => entry.id !== exceptEventId && (!entry.all_day || entry.busy_status === 'busy'))
    const events = timed.map((entry) => ({
      id: entry.id,
      title: '',
      start: new Date(entry.start_time).toISOString(),
      end: new Date(entry.end_time).toISOString(),
      timezone: entry.timezone ?? undefined,
      recurrence: entry.recurrence ?? undefined,
    }))
    const places = known.places.filter((place) => place.user_id === user_id)
    let busy: Span[] | undefined
    const workOut = () =>
      joined(
        expandRecurringEvents(events, new Date(to), new Date(from)).map(({ start, end }) => ({
          start: Date.parse(start),
          end: Date.parse(end),
        })),
      )
    return [
      user_id,
      {
        get busy() {
          return (busy ??= workOut())
        },
        leave: known.leave.filter((one) => one.user_id === user_id),
        zoneOn: (day) =>
          places.find(({ start_date, end_date }) => start_date <= day && day <= end_date)?.timezone ??
          timezone ??
          'UTC',
        workdays,
      },
    ]
  })
}
