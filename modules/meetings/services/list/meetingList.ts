import { type MeetingFormat, meetingFormats } from '~/packages/core/meetings/meetingAccess'
import { wayIn } from '~/packages/core/meetings/wayIn'

type Meeting = {
  id: string
  title: string
  meeting_code: string | null
  host_id: string | null
  workspace_id: string | null
  status: string | null
  scheduled_at: string | null
  started_at: string | null
  ended_at: string | null
  created_at: string
}

const statuses = ['live', 'scheduled', 'ended', 'cancelled'] as const
export type MeetingStatus = (typeof statuses)[number]

export type MeetingListItem = {
  meetingId: string
  title: string
  meetingCode: string
  hostId: string
  workspaceId: string | null
  meetingStatus: MeetingStatus
  scheduledAt: string | null
  startedAt: string | null
  endedAt: string | null
  createdAt: string
  myRole: string
  joinUrl: string
  /** How many are in a live one. */
  liveParticipantCount?: number
}

export const toMeetingListItems = (rows: { meeting: Meeting; role: string }[]): MeetingListItem[] =>
  rows.map(({ meeting, role }) => ({
    meetingId: meeting.id,
    title: meeting.title,
    meetingCode: meeting.meeting_code ?? '',
    hostId: meeting.host_id ?? '',
    workspaceId: meeting.workspace_id ?? null,
    meetingStatus: statuses.find((status) => status === meeting.status) ?? 'scheduled',
    scheduledAt: meeting.scheduled_at,
    startedAt: meeting.started_at,
    endedAt: meeting.ended_at ?? null,
    createdAt: meeting.created_at,
    myRole: role,
    joinUrl: wayIn(meeting.meeting_code ?? '', 'colleague'),
  }))

export type MeetingGroup = 'live' | 'scheduled' | 'past'
export const meetingGroup = ({ meetingStatus }: Pick<MeetingListItem, 'meetingStatus'>): MeetingGroup =>
  meetingStatus === 'live' || meetingStatus === 'scheduled' ? meetingStatus : 'past'

const groups: MeetingGroup[] = ['live', 'scheduled', 'past']
const time = (at: string | null, otherwise: string) => Date.parse(at ?? otherwise)

/** Live ones first, then planned ones by their time, then those that are over, the latest first. */
export function sortMeetingList(items: MeetingListItem[]): MeetingListItem[] {
  return items.toSorted((one, other) => {
    const group = meetingGroup(one)
    const byGroup = groups.indexOf(group) - groups.indexOf(meetingGroup(other))
    if (byGroup !== 0) return byGroup
    if (group === 'live') return time(other.startedAt, other.createdAt) - time(one.startedAt, one.createdAt)
    if (group === 'past') return time(other.endedAt, other.createdAt) - time(one.endedAt, one.createdAt)
    if (one.scheduledAt && other.scheduledAt) return Date.parse(one.scheduledAt) - Date.parse(other.scheduledAt)
    if (one.scheduledAt || other.scheduledAt) return one.scheduledAt ? -1 : 1
    return Date.parse(other.createdAt) - Date.parse(one.createdAt)
  })
}

export type MeetingDayBucket = 'today' | 'tomorrow' | 'this_week' | 'later' | 'past'

/** The heading below which a meeting stands. */
export function meetingDayBucket(
  { meetingStatus, scheduledAt, createdAt }: MeetingListItem,
  now = Date.now(),
): MeetingDayBucket {
  if (meetingStatus === 'live') return 'today'
  if (meetingStatus !== 'scheduled') return 'past'
  const at = time(scheduledAt, createdAt)
  // Days on which the clock changes have 23 or 25 hours.
  const midnight = (days: number) => {
    const day = new Date(now)
    return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days).getTime()
  }
  if (at < midnight(0)) return 'past'
  if (at < midnight(1)) return 'today'
  if (at < midnight(2)) return 'tomorrow'
  return at < midnight(7) ? 'this_week' : 'later'
}

/** Whether a planned meeting should be going on: from ten minutes before its time until two hours after. */
export function isHeldNow({ scheduledAt }: Pick<MeetingListItem, 'scheduledAt'>, now: Date): boolean {
  const since = scheduledAt ? now.getTime() - Date.parse(scheduledAt) : Number.NaN
  return since > -10 * 60_000 && since < 2 * 3_600_000
}

/** "Tue, Mar 4, 3:05 PM", by the reader's clock and in their words. */
export const meetingDateLabel = (at: string | null | undefined, language: string): string =>
  at
    ? new Date(at).toLocaleString(language, {
        weekday: 'short',
        month: 'short',
        day: 'numeric',
        hour: 'numeric',
        minute: '2-digit',
      })
    : ''

export type MeetingSummary = Pick<
  MeetingListItem,
  'title' | 'meetingCode' | 'scheduledAt' | 'startedAt' | 'endedAt' | 'createdAt'
> & {
  id: string
  status: string | null
  format: MeetingFormat
  joinPath: string
  watchPath: string
  livestreamStatus: 'idle' | 'live' | 'ended'
}

/** A meeting with what its settings say of it: how it is held, and whether people outside watch it now. */
export function toMeetingSummary(meeting: Meeting & { settings?: unknown }): MeetingSummary {
  const { format, livestream_status: live } = Object(meeting.settings ?? {}) as Record<string, unknown>
  const code = meeting.meeting_code ?? ''
  return {
    id: meeting.id,
    title: meeting.title,
    meetingCode: code,
    status: meeting.status,
    scheduledAt: meeting.scheduled_at,
    startedAt: meeting.started_at,
    endedAt: meeting.ended_at,
    createdAt: meeting.created_at,
    format: meetingFormats.find((one) => one === format) ?? 'group_call',
    joinPath: wayIn(code, 'colleague'),
    watchPath: wayIn(code, 'viewer'),
    livestreamStatus: live === 'live' || live === 'ended' ? live : 'idle',
  }
}
