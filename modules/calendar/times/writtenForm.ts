import * as v from 'valibot'
import type { EventFormValues } from '~/modules/calendar/services/form/eventForm'
import type { Json } from '~/packages/db/database.types'

const text = v.optional(v.string())
const link = v.nullish(v.string(), null)
const isOn = v.optional(v.boolean())

/** Whatever doesn't depend on the hour. */
const written = v.object({
  location: text,
  notes: text,
  meetingLink: text,
  color: text,
  category: text,
  meetingProvider: link,
  meetingId: text,
  meetingCode: text,
  optionalInviteeKeys: v.optional(v.array(v.string())),
  projectId: link,
  crmContactId: link,
  dealId: link,
  trackTime: isOn,
  isBillable: isOn,
  reminderMinutes: v.optional(v.nullable(v.number())),
  visibility: text,
  busyStatus: text,
  recordingEnabled: isOn,
  transcriptEnabled: isOn,
  aiNotesEnabled: isOn,
  summaryEnabled: isOn,
  knowledgeBaseSyncEnabled: isOn,
  followUpTaskEnabled: isOn,
})

/** What the organiser had written about the event before they asked for times. */
export function readWritten(stored: Json): Partial<EventFormValues> {
  const { success, output } = v.safeParse(written, stored)
  return success ? output : {}
}
