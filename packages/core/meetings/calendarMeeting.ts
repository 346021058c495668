import type { AutoRecordKind } from './noteTakers'

type GoogleTime = { date?: string; dateTime?: string }

/** What Google tells of an event, as far as it is read. */
export type GoogleEvent = {
  id: string
  summary?: string
  location?: string
  status?: string
  start?: GoogleTime
  end?: GoogleTime
  recurringEventId?: string
  organizer?: { self?: boolean }
  attendees?: { email?: string; self?: boolean }[]
  conferenceData?: { entryPoints?: { entryPointType?: string; uri?: string }[] }
}

/** Whether the owner of that calendar planned a meeting of these kinds. `colleagues` are addresses in small letters. */
export function isOfKind(
  { organizer, attendees = [], recurringEventId }: GoogleEvent,
  kinds: readonly AutoRecordKind[],
  colleagues: ReadonlySet<string>,
): boolean {
  if (!organizer?.self) return false
  const is: Record<AutoRecordKind, boolean> = {
    hosted: true,
    outside: attendees.some(({ email, self }) => email && !self && !colleagues.has(email.toLowerCase())),
    repeated: recurringEventId !== undefined,
  }
  return kinds.some((kind) => is[kind])
}

/** A meeting of any calendar. */
export type CalendarMeeting = {
  id: string
  calId: string
  title: string
  start: Date
  end: Date | null
  url: string | null
  isAllDay: boolean
  source: 'google' | 'zorvex'
}

/** A whole day is that day wherever one is. */
const timeOf = (time?: GoogleTime): Date | null =>
  time?.dateTime ? new Date(time.dateTime) : time?.date ? new Date(`${time.date}T00:00:00`) : null

export function toCalendarMeeting(event: GoogleEvent): CalendarMeeting {
  const video = event.conferenceData?.entryPoints?.find(({ entryPointType }) => entryPointType === 'video')
  return {
    id: `google-${event.id}`,
    calId: event.id,
    title: event.summary || 'Meeting',
    start: timeOf(event.start) ?? new Date(NaN),
    end: timeOf(event.end),
    url: video?.uri ?? (event.location?.startsWith('http') ? event.location : null),
    isAllDay: !event.start?.dateTime,
    source: 'google',
  }
}
