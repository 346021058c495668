import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import { availabilityOf, findSlots, type Planned } from './planning/availability'

const id = v.pipe(v.string(), v.uuid())
const instant = v.pipe(v.string(), v.isoTimestamp())
const fields = {
  workspaceId: id,
  memberUserIds: v.pipe(v.array(id), v.maxLength(50)),
  start: instant,
  end: instant,
  /** The event that is being moved holds nobody back. */
  exceptEventId: v.optional(v.nullable(v.string())),
}
const question = v.variant('action', [
  v.object({ ...fields, action: v.literal('check') }),
  v.object({
    ...fields,
    action: v.literal('find-slots'),
    durationMinutes: v.pipe(v.number(), v.minValue(5), v.maxValue(8 * 60)),
    searchFrom: instant,
    searchTo: instant,
  }),
])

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
type Leave = { user_id: string; start_date: string; end_date: string }
type Place = Leave & { timezone: string | null }

const twoWeeks = 15 * 86_400_000

/** Who of some colleagues is free at a time, or when all of them are. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, question)
  await requireMember(call, asked.workspaceId)
  const isSearch = asked.action === 'find-slots'
  const from = Date.parse(isSearch ? asked.searchFrom : asked.start)
  const to = Math.min(Date.parse(isSearch ? asked.searchTo : asked.end), from + twoWeeks)
  const { workspaceId, memberUserIds, exceptEventId } = asked
  const span = [new Date(from).toISOString(), new Date(to).toISOString()]
  const known = await call.asCaller(async (sql) => ({
    entries: await sql.query<Entry>(
      `select user_id, id, start_time, end_time, all_day, timezone, recurrence, busy_status
       from calendar_of_members($1, $2::uuid[], $3, $4)`,
      [workspaceId, memberUserIds, ...span],
    ),
    leave: await sql.query<Leave>(
      `select user_id, start_date::text, end_date::text from absences_of($1, $2::uuid[], $3::timestamptz::date - 1, $4::timestamptz::date + 1)
       where status = 'approved'`,
      [workspaceId, memberUserIds, ...span],
    ),
    places: await sql.query<Place>(
      `select user_id, timezone, start_date::text, end_date::text from profile_temporary_locations
       where user_id = any ($1::uuid[]) order by start_date`,
      [memberUserIds],
    ),
    people: await sql.query<{ user_id: string; timezone: string | null }>(
      `select p.user_id, p.timezone from profiles p join memberships m on m.user_id = p.user_id and m.workspace_id = $2
       where p.user_id = any ($1::uuid[]) and is_live(m)`,
      [memberUserIds, workspaceId],
    ),
  }))
  const planned = known.people.map(({ user_id, timezone }): [string, Planned] => {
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
    return [
      user_id,
      {
        busy: expandRecurringEvents(events, new Date(to), new Date(from)).map(({ start, end }) => ({
          start: Date.parse(start),
          end: Date.parse(end),
        })),
        leave: known.leave.filter((one) => one.user_id === user_id),
        zoneOn: (day) =>
          places.find(({ start_date, end_date }) => start_date <= day && day <= end_date)?.timezone ??
          timezone ??
          'UTC',
      },
    ]
  })
  if (isSearch) {
    const slots = findSlots(
      planned.map(([, person]) => person),
      asked.durationMinutes * 60_000,
      { start: from, end: to },
    )
    return {
      slots: slots.map(({ start, end }) => ({
        start: new Date(start).toISOString(),
        end: new Date(end).toISOString(),
      })),
    }
  }
  return {
    availability: planned.map(([userId, person]) => ({
      userId,
      status: availabilityOf(person, { start: from, end: to }),
    })),
  }
})
