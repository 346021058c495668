import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { fromCalendarEventRow } from '~/packages/core/calendar/calendarEvent'
import { isEnded } from '~/packages/core/calendar/isEnded'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import { isOfKind, toCalendarMeeting } from '~/packages/core/meetings/calendarMeeting'
import { detectMeetingProvider } from '~/packages/core/meetings/meetingProviders'
import type { AutoRecordKind } from '~/packages/core/meetings/noteTakers'
import { colleaguesIn, googleMeetings } from './bots/googleMeetings'
import { missingSettings } from './bots/noteTaker'

const body = v.object({ workspace_id: v.pipe(v.string(), v.uuid()) })
const ahead = 14 * 86_400_000
/** Nobody waits longer than this for another calendar. */
const patience = 5000

type Found = {
  event: Parameters<typeof fromCalendarEventRow>[0]
  is_own: boolean
  is_wanted: boolean
  ended_at: string | null
}
type Mark = { event_id: string | null; google_event_id: string | null; scheduled_at: string; bot_status: string }

const events = `
  select to_jsonb(e) as event, e.user_id = auth.uid() as is_own,
    e.user_id = auth.uid() and internal.wants_recording(e) as is_wanted,
    (select m.ended_at::text from meetings m where m.id = e.meeting_id and m.ended_by is not null) as ended_at from mail_calendar_events e
  where e.workspace_id = $1 and (e.meeting_id is not null or coalesce(e.meeting_link, '') <> '') and e.all_day is not true
    and e.origin is distinct from 'ai_suggested' and e.start_time < $3 and (e.end_time > $2 or is_repeated(e.recurrence))
    and not exists (select from meetings m where m.id = e.meeting_id and m.status in ('ended', 'cancelled'))
    and not exists (select from mail_calendar_event_invitees i
      where i.event_id = e.id and i.invitee_user_id = auth.uid() and i.status = 'declined')`

/** The meetings of two weeks in all of the caller's calendars, with what is recorded of them, and whether a note-taker can come. */
export default edgeFunction(async (call) => {
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id: workspaceId } = await readBody(call.request, body)
  const now = new Date()
  const until = new Date(now.getTime() + ahead)
  const google = Promise.race([
    googleMeetings(call.backend, { workspaceId, userId }, now, until),
    setTimeout(patience, undefined, { ref: false }),
  ]).catch((error: unknown) => {
    if (!(error instanceof ConnectionProblem)) console.error('[note-taker] Google Calendar:', error)
    return undefined
  })
  const ownHosts = [new URL(call.backend.address).host]
  const { found, marks, kinds, isOperator } = await call.asCaller(async (sql) => ({
    found: await sql.query<Found>(events, [workspaceId, now.toISOString(), until.toISOString()]),
    marks: await sql.query<Mark>(
      `select event_id, google_event_id, scheduled_at::text, bot_status from notetaker_scheduled_recordings
       where user_id = auth.uid() and workspace_id = $1 and (event_id is not null or google_event_id is not null) and scheduled_at > now() - interval '1 day'`,
      [workspaceId],
    ),
    kinds: await sql.query<{ auto_record: AutoRecordKind[] }>(
      'select auto_record from notetaker_user_settings where user_id = auth.uid()',
    ),
    isOperator: (await sql.query('select where sees_platform()')).length > 0,
  }))
  const markOf = (key: 'event_id' | 'google_event_id', id: string, start?: string) =>
    marks.find((mark) => mark[key] === id && (!start || Date.parse(mark.scheduled_at) === Date.parse(start)))
      ?.bot_status
  const isRecorded = (mark: string | undefined, isWanted: boolean) =>
    mark ? !['cancelled', 'failed'].includes(mark) : isWanted
  // To one that has begun nobody comes by themselves any more. In rooms of ours the browser records, also later.
  const isStillWanted = (start: string, url?: string | null) =>
    new Date(start) > now || !detectMeetingProvider(url, ownHosts)?.recordable
  const own = found.flatMap(({ event, is_own, is_wanted, ended_at }) =>
    expandRecurringEvents([fromCalendarEventRow(event)], until, now)
      .filter(
        ({ start, end }) =>
          new Date(start) < until && new Date(end) > now && !isEnded({ start, endedAt: ended_at ?? undefined }),
      )
      .map(({ start, end }) => ({
        eventId: event.id,
        title: event.title,
        start,
        end,
        url: event.meeting_link ?? null,
        isRecorded: isRecorded(
          markOf('event_id', event.id, start),
          is_wanted && isStillWanted(start, event.meeting_link),
        ),
        isOwn: is_own,
      })),
  )
  const missing = missingSettings()
  const others = await google
  // What was moved there is recorded at its new time.
  const moved = (others ?? []).flatMap(({ id, start }) => {
    const mark = marks.find((one) => one.google_event_id === id && one.bot_status === 'marked')
    const isMoved = mark && start?.dateTime && Date.parse(start.dateTime) !== Date.parse(mark.scheduled_at)
    return isMoved ? [{ id, at: start.dateTime }] : []
  })
  if (moved.length > 0)
    await call.asService((sql) =>
      sql.query(
        `update notetaker_scheduled_recordings s set scheduled_at = (one ->> 'at')::timestamptz from jsonb_array_elements($2::jsonb) one
         where s.user_id = $1 and s.google_event_id = one ->> 'id' and s.bot_status = 'marked'`,
        [userId, JSON.stringify(moved)],
      ),
    )
  const always = kinds[0]?.auto_record ?? []
  const colleagues =
    others?.length && always.includes('outside')
      ? await call.asService((sql) => colleaguesIn(sql, workspaceId))
      : new Set<string>()
  return {
    meetings: own,
    google:
      others?.map((event) => {
        const isWanted =
          isOfKind(event, always, colleagues) &&
          isStillWanted(event.start?.dateTime ?? '', toCalendarMeeting(event).url)
        return { event, isRecorded: isRecorded(markOf('google_event_id', event.id), isWanted) }
      }) ?? null,
    isGoogleUnread: others === undefined,
    kinds: always,
    isConnected: missing.length === 0,
    // Only who can set them has use for their names.
    missing: isOperator ? missing : [],
  }
})
