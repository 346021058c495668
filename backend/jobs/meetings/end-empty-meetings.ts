import { repeatedJob } from '~/backend/server/jobs/job'

const end = `
  update meetings m set ended_at = coalesce((
    select max(left_at) from video_meeting_participants p where p.meeting_id = m.id and left_at >= m.started_at), now()),
    status = internal.state_after(m)
  where status = 'live' and (m.channel_id is not null and m.started_at > now() - interval '5 minutes') is not true and not exists (
    select from media_sessions s where s.meeting_id = m.id and s.state in ('inside', 'left') and s.seen_at > now() - interval '5 minutes')`

/** A closed laptop says nothing when it leaves. */
const forget = `
  update video_meeting_participants p set left_at = s.seen_at from media_sessions s
  where p.meeting_id = s.meeting_id and (p.id = s.id or p.user_id = s.user_id) and p.left_at is null and p.joined_at is not null
    and s.state = 'inside' and s.seen_at < now() - interval '5 minutes'`

const leave = `update media_sessions set state = 'left' where state in ('inside', 'waiting') and seen_at < now() - interval '5 minutes'`

/** A browser that crashed says nothing either: its face goes from the lists before its seat does. */
const show = `select internal.show_huddle(meeting_id) from chat_huddles where ended_at is null`

/** Guests who slept through the end knock again the next time. */
const close = `
  update media_sessions s set state = 'ended', session_id = null from meetings m
  where m.id = s.meeting_id and m.status <> 'live' and s.state = 'left' and s.user_id is null and s.session_id is not null`

/** Whoever was removed may come to the next meeting of a series. */
const tidy = `delete from media_sessions where state not in ('inside', 'waiting') and seen_at < now() - interval '1 day'`

const forgetViewers = `delete from webinar_viewers where seen_at < now() - interval '10 minutes'`

/** Rooms that nobody asked for, once their time is over. An update may have left very many, and no meeting waits for them. */
const forgetRooms = `
  delete from meetings where id in (
    select id from meetings where status = 'draft' and started_at is null and scheduled_at < now() limit 200)`

/** A meeting ends five minutes after the last one has left, and was over when they did. */
export default repeatedJob(1, ({ finish }) =>
  finish(async (sql) => {
    for (const step of [forget, end, leave, show, close, tidy, forgetViewers, forgetRooms]) await sql.query(step)
  }),
)
