import { spokenName } from '~/packages/core/people/spokenName'
import { splitName } from '~/packages/core/people/wholeName'
import type { JsonObject } from '~/packages/db/jsonObject'
import { meetingIn, wallTimeAt } from './meetingIn'
import { digitsOf, phoneIn } from '~/packages/core/mail/signatureIn'

export type KnownContact = {
  id: string
  full_name: string | null
  last_name: string | null
  phone: string | null
  mobile: string | null
  company_id: string | null
}

/** A message with what is known of it and of its sender. */
export type ReviewedMail = {
  id: string
  folder: string
  received_at: string
  subject: string
  from_name: string | null
  from_address: string | null
  /** Who is to be answered. */
  writer: string
  /** What the sender wrote themselves. */
  text: string
  ai_category: string | null
  wants_reply: boolean
  /** Somebody has marked it. */
  is_marked: boolean
  /** The mailbox has written to that address before. */
  is_written_to: boolean
  is_answered: boolean
  is_logged: boolean
  /** A rule sends all mail of the sender to spam. */
  is_blocked: boolean
  is_colleague: boolean
  contact: KnownContact | null
}

export type ProposalKind =
  | 'archive_junk'
  | 'rescue_spam'
  | 'draft_reply'
  | 'crm_log_email'
  | 'crm_update_contact'
  | 'flag_missed'
  | 'calendar_event'

export type Proposal = { message_id: string; kind: ProposalKind; payload: JsonObject }

const twoDays = 48 * 3_600_000

/** What a signature tells of a contact that their record does not say, with what stands there now. */
function changesOf(
  { from_name, from_address, text }: ReviewedMail,
  contact: KnownContact,
): { changes: JsonObject; prev: JsonObject } {
  const changes: JsonObject = {}
  const prev: JsonObject = {}
  const phone = phoneIn(text)
  const known = [contact.phone, contact.mobile].map(digitsOf).filter(Boolean)
  // The same number may be written with or without its country.
  if (phone && !known.some((one) => digitsOf(phone).endsWith(one) || one.endsWith(digitsOf(phone)))) {
    changes.phone = phone
    prev.phone = contact.phone
  }
  const { first_name, last_name } = splitName(spokenName(from_name ?? '', from_address))
  if (!contact.last_name && first_name && last_name && !from_name?.includes('@')) {
    changes.last_name = last_name
    prev.last_name = contact.last_name
  }
  return { changes, prev }
}

/** What to do with a message, by plain rules. */
export function proposalsFor(mail: ReviewedMail, now: number, zone: string): Proposal[] {
  const { contact } = mail
  const about: JsonObject = {
    subject: mail.subject,
    from_name: mail.from_name,
    from_address: mail.from_address,
    contact_id: contact?.id,
    contact_name: contact?.full_name,
    company_id: contact?.company_id,
  }
  const propose = (kind: ProposalKind, more: JsonObject = {}): Proposal => ({
    message_id: mail.id,
    kind,
    payload: { ...about, ...more },
  })
  const isKnown = mail.is_written_to || contact !== null || mail.is_colleague
  if (mail.folder === 'spam') {
    return mail.is_written_to && !mail.is_blocked ? [propose('rescue_spam', { prev_folder: 'spam' })] : []
  }
  if (mail.ai_category === 'newsletter') {
    return isKnown || mail.is_marked ? [] : [propose('archive_junk', { prev_folder: 'inbox' })]
  }
  if (mail.ai_category !== null) return []

  const proposals: Proposal[] = []
  if (mail.wants_reply && !mail.is_answered) {
    const isMissed = now - Date.parse(mail.received_at) >= twoDays
    proposals.push(isMissed ? propose('flag_missed') : propose('draft_reply', { reply_to: mail.writer }))
  }
  const meeting = meetingIn(`${mail.subject}\n${mail.text}`, mail.received_at, zone)
  if (meeting && meeting.start > wallTimeAt(new Date(now), zone)) {
    proposals.push(propose('calendar_event', { ...meeting, guests: [mail.writer] }))
  }
  if (contact && !mail.is_colleague) {
    if (!mail.is_logged) proposals.push(propose('crm_log_email'))
    const found = changesOf(mail, contact)
    if (Object.keys(found.changes).length > 0) proposals.push(propose('crm_update_contact', found))
  }
  return proposals
}
