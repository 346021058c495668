import { isEnded } from '~/packages/core/calendar/isEnded'
import { backendClient } from '~/packages/db/backendClient'
import { fetchHomeSeries } from './fetchHomeSeries'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** The person's meetings of a day that are not over, in their order, with those that come back every week. The calendar reads on until `soon`. */
export async function fetchHomeMeetings(
  workspaceId: string,
  userId: string,
  [from, until, soon]: [from: Date, until: Date, soon: Date],
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'meeting'>>> {
  const standing = fetchHomeSeries('meetings', { workspaceId, userId, from, begunBefore: until, until: soon })
  const { data: planned } = await backendClient
    .from('meetings')
    .select(
      'id, title, scheduled_at, ended_at, ended_by, mine:video_meeting_participants(user_id), events:mail_calendar_events(end_time)',
    )
    .eq('workspace_id', workspaceId)
    .eq('mine.user_id', userId)
    .or(`host_id.eq.${userId},mine.not.is.null`)
    .in('status', ['scheduled', 'live'])
    .gte('scheduled_at', from.toISOString())
    .lt('scheduled_at', until.toISOString())
    .order('scheduled_at')
    .abortSignal(signal)
    .throwOnError()
  const now = Date.now()
  const data = planned.filter(
    ({ scheduled_at, ended_at, ended_by, events }) =>
      !events.some(({ end_time }) => Date.parse(end_time) < now) &&
      // A series goes on after one of its dates was ended.
      !(ended_by && isEnded({ start: scheduled_at ?? '', endedAt: ended_at ?? undefined })),
  )
  // One that begins again today is there already.
  const series = (await standing).flatMap(({ meetingId, title, start, endedAt, isOccurrence }) =>
    isOccurrence &&
    meetingId &&
    !isEnded({ start, endedAt }) &&
    start < until.toISOString() &&
    !data.some(({ id }) => id === meetingId)
      ? [{ id: meetingId, title, startIso: start }]
      : [],
  )
  const rows = [
    ...data.map(({ id, title, scheduled_at }) => ({ id, title, startIso: new Date(scheduled_at ?? 0).toISOString() })),
    ...series,
  ].toSorted((a, b) => a.startIso.localeCompare(b.startIso))
  return {
    count: rows.length,
    rows: rows.slice(0, shownRows).map((row) => ({ kind: 'meeting', ...row })),
  }
}
