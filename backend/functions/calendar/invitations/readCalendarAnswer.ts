export type CalendarAnswer = { eventId: string; email: string; status: 'accepted' | 'declined' }

const answers: Partial<Record<string, CalendarAnswer['status']>> = { ACCEPTED: 'accepted', DECLINED: 'declined' }

/** What somebody answers who presses "Yes" or "No" in their own mail program. Who is not sure has not answered. */
export function readCalendarAnswer(file: string): CalendarAnswer | undefined {
  const lines = file.replaceAll('\r\n', '\n').replaceAll('\n ', '').replaceAll('\n\t', '').split('\n')
  const lineOf = (name: string) => lines.find((line) => line.slice(0, name.length).toUpperCase() === name)
  const attendee = lineOf('ATTENDEE') ?? ''
  const status = answers[attendee.toUpperCase().split('PARTSTAT=')[1]?.split(/[;:]/)[0] ?? '']
  const eventId = lineOf('UID:')?.slice(4).trim()
  const email = attendee.toLowerCase().split('mailto:')[1]?.trim()
  const isAnswer = lineOf('METHOD:')?.slice(7).trim().toUpperCase() === 'REPLY'
  // Whoever can't come on one date of a series comes on all others. The organiser reads that in the mail.
  const isOfOneDate = lineOf('RECURRENCE-ID') !== undefined
  return isAnswer && !isOfOneDate && status && eventId && email ? { eventId, email, status } : undefined
}
