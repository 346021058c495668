import * as v from 'valibot'
import { readBookingType, readFreeTimes } from '~/backend/functions/growth/bookings/freeTimes'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { linkFields, openLink, perMinute } from '~/backend/server/links/openLink'
import { isEnded } from '~/packages/core/calendar/isEnded'
import { nextDate, parseRecurrenceRule } from '~/packages/core/calendar/recurrence'

const tries = perMinute()
const time = v.optional(v.nullable(v.pipe(v.string(), v.isoTimestamp())))
const body = v.variant('action', [
  v.object({ ...linkFields, action: v.literal('view') }),
  v.object({
    ...linkFields,
    action: v.literal('answer'),
    status: v.picklist(['accepted', 'declined', 'proposed']),
    start: time,
    end: time,
  }),
])

/** What the guest of an event has booked, as long as its page is open to all. */
const bookedType = `(select t.id from hub_booking_types t where t.id = b.booking_type_id and t.is_active is distinct from false
  and not t.has_password and coalesce(t.expires_at > now(), true))`

/** Whoever has booked a time moves to one that can be booked. */
async function requireFree({ asService }: FunctionCall, invitation: string, start: number): Promise<void> {
  const findTimes = await asService(async (sql) => {
    const [booked] = await sql.query<{ id: string; type: string | null }>(
      `select b.id, ${bookedType} as type from mail_calendar_event_invitees i join hub_bookings b on b.calendar_event_id = i.event_id where i.id = $1`,
      [invitation],
    )
    const type = booked?.type && (await readBookingType(sql, booked.type))
    return type ? readFreeTimes(sql, type, { start, end: start + 1 }, { movedId: booked.id }) : undefined
  })
  if (findTimes && (await findTimes())[0]?.start !== start)
    throw new FunctionProblem(409, 'Somebody has just taken this time. Choose another one')
}

type Invitation = {
  title: string
  start: string
  end: string
  all_day: boolean | null
  timezone: string | null
  recurrence: string | null
  ended_at: string | null
}

/** What somebody outside is invited to, and their answer, by the link in their mail. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const link = await openLink(call, 'invitation', wanted, tries)
  if (wanted.action === 'answer') {
    const { status, start = null, end = null } = wanted
    if (status === 'proposed' && !(start && end && start < end)) {
      throw new FunctionProblem(400, 'Propose a time that ends after it begins')
    }
    if (status === 'proposed' && start) await requireFree(call, link.id, Date.parse(start))
    await call.asService((sql) =>
      sql.query('select internal.answer_invitation($1, $2, $3, $4)', [
        link.id,
        status,
        ...(status === 'proposed' ? [start, end] : [null, null]),
      ]),
    )
  }
  const [invitation] = await call.asService((sql) =>
    sql.query<Invitation>(
      `select w.name as workspace, w.brand_favicon_url, w.favicon_url, w.brand_logo_url, w.logo_url,
         internal.workspace_signs(w) ->> 'color' as color,
         coalesce(p.display_name, p.email) as organiser, i.status, i.proposed_start, replace(e.title, coalesce(': ' || b.guest_name, ''), '') as title, e.start_time as start,
         e.end_time as end, e.all_day, e.timezone, e.recurrence, e.location, e.meeting_link,
         (select settings ->> 'format' from meetings where id = e.meeting_id) as format,
         (select ended_at from meetings where id = e.meeting_id and status = 'ended') as ended_at,
         replace(e.notes, coalesce(b.notes, ''), '') as notes,
         coalesce(e.optional_invitee_keys && array[i.invitee_user_id::text, i.invitee_email], false) as is_optional,
         b.id as booking_id, ${bookedType} as booked_type,
         (select public_slug from hub_booking_types where id = ${bookedType}) as booked_page
       from mail_calendar_event_invitees i join mail_calendar_events e on e.id = i.event_id
         join workspaces w on w.id = e.workspace_id join profiles p on p.user_id = e.user_id
         left join hub_bookings b on b.calendar_event_id = e.id
       where i.id = $1`,
      [link.id],
    ),
  )
  if (!invitation) throw new FunctionProblem(404, 'This link no longer works')
  const { ended_at, ...known } = invitation
  const { title, start, end, all_day: allDay, timezone, recurrence } = known
  const event = {
    id: link.id,
    title,
    start,
    end,
    allDay: allDay ?? false,
    timezone: timezone ?? undefined,
    recurrence: recurrence ?? undefined,
  }
  const next = nextDate(event) ?? event
  // The other dates of a series still come.
  const isEndedNow = ended_at !== null && !parseRecurrenceRule(recurrence) && isEnded({ start, endedAt: ended_at })
  return { ...known, start: next.start, end: next.end, is_ended: isEndedNow }
})
