import * as v from 'valibot'
import { forOutside } from '~/backend/functions/calendar/invitations/forOutside'
import { sendInvitation } from '~/backend/functions/calendar/invitations/sendInvitation'
import { promptJob } from '~/backend/server/jobs/job'
import { fromCalendarEventRow } from '~/packages/core/calendar/calendarEvent'
import { nextDate } from '~/packages/core/calendar/recurrence'

const text = v.nullable(v.string())
const storedEvent = v.looseObject({
  id: v.string(),
  title: v.string(),
  start_time: v.string(),
  end_time: v.string(),
  workspace_id: v.string(),
  user_id: v.string(),
})
const payload = v.object({
  event: storedEvent,
  guests: v.array(v.object({ user_id: text, email: text, organiser: v.optional(text) })),
  booked: v.nullish(v.object({ guest_name: text, notes: text })),
})

/** Tells those who were invited that an event is called off. The event itself is gone by now. */
export default promptJob(payload, ({ event: row, guests, booked }, { finish, backend }) =>
  finish(async (sql) => {
    // Nobody is called off by a workspace that ends.
    const [organiser] = await sql.query<{ name: string; email: string; company: string }>(
      `select coalesce(p.display_name, p.email) as name, internal.address_of_member(w.id, p.user_id) as email, w.name as company
       from profiles p, workspaces w
       where p.user_id = $1 and w.id = $2 and w.deleted_at is null`,
      [row.user_id, row.workspace_id],
    )
    if (!organiser) return
    const subject = `${organiser.name} cancelled ${row.title}`
    const event = fromCalendarEventRow(row)
    const { start: start_time, end: end_time, allDay: all_day, timezone } = nextDate(event) ?? event
    const outside = forOutside({ ...event, organiser }, booked)
    await sql.query(
      `insert into notifications (user_id, workspace_id, source_user_id, type, title, details)
       select person, $3, $4, 'calendar_cancelled', $5, jsonb_build_object('event_id', $2::text) || $6 from unnest($1::uuid[]) person`,
      [
        guests.flatMap(({ user_id }) => user_id ?? []),
        row.id,
        row.workspace_id,
        row.user_id,
        subject,
        { start_time, end_time, all_day, timezone },
      ],
    )
    for (const { email, organiser: known } of guests) {
      if (!email) continue
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      await sendInvitation(sql, backend, {
        workspaceId: row.workspace_id,
        event: outside,
        guest: { email, name: null, organiser: known },
        subjectIn: ({ t }) =>
          t('letters:event.cancelled', '{{organiser}} cancelled {{title}}', {
            organiser: organiser.name,
            title: outside.title,
          }),
      })
    }
  }),
)
