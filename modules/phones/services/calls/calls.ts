/*
 * Reads calls with the contact and company they belong to, and answers what screens ask of them.
 * The column list is the base: `oneCall` selects it, `readCall` fetches one row through it, and
 * the type `Call` is derived from that answer. The helpers below take only the fields they need,
 * so they also work on rows that hold less than a whole call.
 */
import { contactName } from '~/shared/customers/contact'
import { text, type Text } from '~/packages/core/text'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

export const callAddress = (id: string) => `/customers/calls?call=${id}`

/** What is shown of a call, with whom it was. */
export const callColumns =
  `id, workspace_id, type, direction, from_number, to_number, other_number, status, duration_seconds, created_at,
  created_by, answered_number, outcome, callback_on, callback_notes, summary, ai_handled, recording_url, contact_id, company_id, metadata,
  contact:hub_contacts(id, first_name, last_name, email, phone, country, avatar_url), company:hub_companies(id, name, logo_url)` as const

/**
 * Answers the query and not its result, so that `readCall` can still add a signal and ask for a
 * single row.
 */
export const oneCall = (id: string) => backendClient.from('hub_communication_logs').select(callColumns).eq('id', id)

/**
 * Follows `callColumns`: a column that is taken out there disappears here too, and its users no
 * longer compile. Null, for an id without a row, is left out.
 */
export type Call = NonNullable<Awaited<ReturnType<typeof readCall>>>
export const readCall = async (id: string, signal: AbortSignal) =>
  (await oneCall(id).abortSignal(signal).maybeSingle().throwOnError()).data

/** Who was at the other end. */
export const callerName = ({ contact, company, other_number }: Pick<Call, 'contact' | 'company' | 'other_number'>) =>
  contact ? contactName(contact) : (company?.name ?? formatPhoneForDisplay(other_number))

/** Calls that were noted by hand, and those of withheld numbers, have words in its place. */
export const canDial = (phone: string | null): phone is string => /\d{3}/.test(phone ?? '')

/**
 * Accepts no_answer and no-answer alike; a call without a status does not count as missed.
 */
export const isMissed = ({ type, direction, status }: Pick<Call, 'type' | 'direction' | 'status'>): boolean =>
  type === 'call' && direction === 'inbound' && /^(no[_-]answer|canceled|busy)$/.test(status ?? '')

/** Somebody noted it by hand, and may correct it. */
export const isManual = ({ metadata }: Pick<Call, 'metadata'>): boolean => jsonObject(metadata).manual === true

/** 402 seconds as "6:42". */
export function callLength(seconds: number): string {
  // 3725 seconds give 1 hour and 62 % 60 = 2 minutes.
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  const rest = String(Math.floor(seconds) % 60).padStart(2, '0')
  // Minutes get a leading zero only behind hours: 3725 is "1:02:05", 402 is "6:42".
  return hours ? `${hours}:${String(minutes).padStart(2, '0')}:${rest}` : `${minutes}:${rest}`
}

/** What came of a call. */
export const callOutcomes: { value: string; label: Text }[] = [
  { value: 'interested', label: text('calls:outcome.interested', 'Interested') },
  { value: 'wants_offer', label: text('calls:outcome.wantsOffer', 'Wants a quote') },
  { value: 'not_now', label: text('calls:outcome.notNow', 'Not now') },
  { value: 'wrong_person', label: text('calls:outcome.wrongPerson', 'Wrong person') },
]
