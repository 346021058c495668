/*
 * One query fetches a row for each person, and a returned function turns these rows into the
 * `Planned` form that availability is worked out from. The slow part, unfolding repeated events
 * and merging them into busy spans, lies in that function, so the caller decides when it runs.
 * Zones and hours stay lookups by day, because both can differ from one day to the next. People
 * without a live membership in the workspace have no row, so the answer can be shorter than the
 * list of ids.
 */
import type { Sql } from '~/backend/server/database/database'
import { inPieces } from '~/backend/server/inPieces'
import { repeatedDates } from '~/packages/core/calendar/recurrence'
import { readWorkingHours } from '~/packages/core/calendar/workingHours'
import type { Planned, Span } from './availability'

/** Events of one zone and rule. Their times are "start end,start end", in milliseconds: thousands of rows would take their time. */
type Events = { all_day: boolean | null; timezone: string | null; recurrence: string | null; times: string }
/**
 * One row for each person. What the query gathers as JSON is null, not an empty list, where
 * nothing was found.
 */
type Found = {
  user_id: string
  timezone: string | null
  workdays: number[]
  working_hours: string | null
  leave: Planned['leave'] | null
  places: { timezone: string | null; start_date: string; end_date: string }[] | null
  events: Events[] | null
}
type Wanted = {
  workspaceId: string
  memberUserIds: string[]
  from: number
  to: number
  /** The event that is being moved holds nobody back. */
  exceptEventId?: string | null
  /** Repeated events count only if they were changed since: all others have been looked at. */
  since?: string | null
}

/**
 * The parameters are workspace, people, from, to, excepted event and since, in this order. A null
 * for either of the last two leaves nothing out. Leave is read a day wider on both sides, because
 * a person's own date can differ from the database's. Workdays come from the employee record, then
 * the profile, then the workspace.
 */
const read = `
  with events as (
    select user_id, all_day, timezone, recurrence, string_agg(concat(
      (extract(epoch from start_time) * 1000)::int8, ' ', (extract(epoch from end_time) * 1000)::int8), ',') as times
    from calendar_of_members($1, $2::uuid[], $3, $4)
    -- A birthday or a day of the kiln takes nobody's time, unless they say so.
    where busy_status is distinct from 'free' and (all_day is not true or busy_status = 'busy') and id is distinct from $5
      and ($6::timestamptz is null or not is_repeated(recurrence)
        or id in (select id from mail_calendar_events where workspace_id = $1 and updated_at >= $6))
      -- Whoever has ended a meeting early is free from then on.
      and not (start_time < now() and end_time > now() and exists (select from mail_calendar_events e join meetings m on m.id = e.meeting_id
        where e.id = calendar_of_members.id and m.status = 'ended'))
    group by user_id, all_day, timezone, recurrence
  ), leave as (
    select user_id, jsonb_agg(jsonb_build_object('start_date', start_date, 'end_date', end_date,
      'off_from', to_char(off_from, 'HH24:MI'), 'off_until', to_char(off_until, 'HH24:MI'))) as days
    from absences_of($1, $2::uuid[], $3::timestamptz::date - 1, $4::timestamptz::date + 1) where status = 'approved' group by user_id
  )
  select p.user_id, p.timezone, coalesce(e.workdays, p.workdays, internal.workdays_of($1)) as workdays,
    coalesce(e.working_hours, p.working_hours) as working_hours, leave.days as leave,
    (select jsonb_agg(jsonb_build_object('timezone', timezone, 'start_date', start_date, 'end_date', end_date) order by start_date)
      from profile_temporary_locations where user_id = p.user_id) as places,
    (select jsonb_agg(to_jsonb(events) - 'user_id') from events where user_id = p.user_id) as events
  from profiles p join memberships m on m.user_id = p.user_id and m.workspace_id = $1
    left join employees e on e.user_id = p.user_id and e.workspace_id = $1 left join leave on leave.user_id = p.user_id
  where p.user_id = any ($2::uuid[]) and is_live(m)`

const minute = 60_000

/** When somebody is busy, without what lies within others. Calendars can hold thousands of events that repeat daily, so minutes are marked. */
async function busyTimes(events: Events[], from: number, to: number): Promise<Span[]> {
  const first = Math.floor(from / minute)
  // One byte for each minute begun. A window that ends before it starts gets no bytes, where a
  // negative length would throw.
  const minutes = new Uint8Array(Math.max(0, Math.ceil(to / minute) - first))
  const mark = ({ start, end }: Span) => {
    // Rounded outwards: 09:10:30 to 09:12:10 marks minutes 10, 11 and 12, and is read back as
    // 09:10 to 09:13.
    const [begin, over] = [Math.floor(start / minute) - first, Math.ceil(end / minute) - first]
    // A negative index counts from the end in `fill`, so what ended before the window must be
    // skipped and an earlier start cut to 0. An end past the array is cut by `fill` itself.
    if (over > 0) minutes.fill(1, Math.max(0, begin), over)
  }
  for (const { all_day, timezone, recurrence, times } of events) {
    const rule = { allDay: all_day ?? undefined, timezone: timezone ?? undefined, recurrence: recurrence ?? undefined }
    // oxlint-disable-next-line no-await-in-loop -- one piece of work follows the other
    await inPieces(times.split(','), (written) => {
      // The written pair is itself an occurrence and is marked even without a rule. Marking a
      // minute twice changes nothing.
      const [start = 0, end = 0] = written.split(' ').map(Number)
      mark({ start, end })
      repeatedDates({ ...rule, start, end }, to, from).forEach(mark)
    })
  }
  const spans: Span[] = []
  // Each run of ones becomes one span, so 09:00 to 09:30 and 09:30 to 10:00 come out as one. The
  // spans are in order and do not touch.
  for (let begin = minutes.indexOf(1); begin !== -1;) {
    const next = minutes.indexOf(0, begin)
    // Without a zero after it, the run reaches the end of the window.
    const end = next === -1 ? minutes.length : next
    spans.push({ start: (first + begin) * minute, end: (first + end) * minute })
    begin = minutes.indexOf(1, end)
  }
  return spans
}

/** Reads what colleagues have planned between two instants. The answer works that out, by their ids: call it after the transaction. */
export async function readPlanned(
  sql: Sql,
  { workspaceId, memberUserIds, from, to, exceptEventId = null, since = null }: Wanted,
): Promise<() => Promise<[userId: string, planned: Planned][]>> {
  const span = [new Date(from).toISOString(), new Date(to).toISOString()]
  const people = await sql.query<Found>(read, [workspaceId, memberUserIds, ...span, exceptEventId, since])
  const plannedBy = async ({ timezone, workdays, working_hours, leave, places, events }: Found): Promise<Planned> => ({
    busy: await busyTimes(events ?? [], from, to),
    leave: leave ?? [],
    // Dates compare as text because they are written year first. Places come sorted by start, so
    // of two that overlap the earlier one counts. One without a zone falls back to the profile's.
    zoneOn: (date) =>
      places?.find(({ start_date, end_date }) => start_date <= date && date <= end_date)?.timezone ?? timezone ?? 'UTC',
    hoursOn: (weekday) => (workdays.includes(weekday) ? readWorkingHours(working_hours) : undefined),
    hasChosenHours: Boolean(working_hours),
  })
  // Nothing here uses `sql`, since the rows are already read. Each call works everything out anew.
  return () =>
    Promise.all(people.map(async (person): Promise<[string, Planned]> => [person.user_id, await plannedBy(person)]))
}
