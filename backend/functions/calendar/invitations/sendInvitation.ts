import { zoneName } from '~/packages/core/calendar/zoneName'
import { knownZone } from '~/packages/core/calendar/zonedTime'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { letterTo } from '~/backend/server/mail/letterTo'
import type { Letter } from '~/packages/core/languages/letterIn'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { describeRecurrence, nextDate } from '~/packages/core/calendar/recurrence'
import type { MeetingFormat } from '~/packages/core/meetings/meetingAccess'
import { wayInBy } from '~/packages/core/meetings/wayIn'
import { calendarFile } from './calendarFile'

/** What guests read of an event. */
export type InvitingEvent = CalendarEvent & {
  organiser: { name: string; email: string; company?: string }
  /** Of its room, where it has one here. */
  format?: MeetingFormat | null
}
type Guest = {
  id?: string
  email: string
  name: string | null
  isOptional?: boolean
  hasAccepted?: boolean
  /** The address by which their calendar knows who asked them, from the first invitation on. */
  organiser?: string | null
}

/** In the zone of the event, which is named: nobody knows where the reader is. Of a series the next date. */
export function whenOf(event: CalendarEvent, language = 'en-GB'): string {
  const { start, end, allDay, timezone: stored } = nextDate(event) ?? event
  const timezone = knownZone(stored) ?? 'UTC'
  // Whole days end where the next one begins.
  const last = allDay ? new Date(Date.parse(end) - 60_000) : new Date(end)
  const format = new Intl.DateTimeFormat(language, {
    timeZone: timezone,
    dateStyle: 'full',
    ...(!allDay && { timeStyle: 'short' }),
  })
  const text = format.formatRange(new Date(start), last)
  return allDay ? text : `${text} · ${zoneName(timezone, language)}`
}

/** Writes to somebody outside, who answers by the link without an account. Without an id there is nothing left to answer. */
export async function sendInvitation(
  sql: Sql,
  backend: Backend,
  news: {
    workspaceId: string | null | undefined
    event: InvitingEvent
    guest: Guest
    /** Says what is new, in the language of the guest. */
    subjectIn: (letter: Letter) => string
    isBooked?: boolean
  },
): Promise<void> {
  const { workspaceId, event, guest, subjectIn, isBooked } = news
  const letter = await letterTo(sql, workspaceId, guest.email, { sender: event.userId })
  const { t, tag } = letter
  const subject = subjectIn(letter)
  const method = guest.id ? 'REQUEST' : 'CANCEL'
  const secret = guest.id && (await linkSecret(sql, backend.secrets, { kind: 'invitation', id: guest.id }))
  const link = secret ? `${backend.address}/p/m/${secret}` : backend.address
  const way = secret && wayInBy(event.meetingLink, { invitation: secret }, event.format)
  const join = way ? new URL(way, backend.address).href : undefined
  const answer = {
    label: isBooked
      ? t('letters:event.seeBooking', 'See or cancel the booking')
      : t('letters:event.answer', 'Answer the invitation'),
    href: link,
  }
  const repeats = describeRecurrence(event.recurrence, t)
  const person = { ...guest, name: guest.name ?? guest.email }
  await sendMessage(sql, {
    kind: 'mail',
    to: guest.email,
    workspace_id: workspaceId ?? undefined,
    company: event.organiser.company,
    // Who answers the mail itself writes to a person.
    headers: { to: guest.email, 'reply-to': fullAddress(event.organiser.name, event.organiser.email) },
    subject,
    text: [
      subject,
      [
        whenOf(event, tag),
        repeats,
        event.location,
        guest.isOptional && t('letters:event.optional', 'Optional: you need not come'),
      ]
        .filter(Boolean)
        .join('\n'),
      secret && event.notes,
    ]
      .filter(Boolean)
      .join('\n\n'),
    calendar: {
      method,
      file: calendarFile({
        event,
        organiser: { ...event.organiser, email: guest.organiser ?? event.organiser.email },
        guest: person,
        link,
        join,
        method,
        writtenAt: new Date(),
      }),
    },
    ...(secret &&
      (join ? { link: { label: t('letters:event.join', 'Join'), href: join }, otherLink: answer } : { link: answer })),
  })
}
