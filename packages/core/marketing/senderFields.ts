import { dialledPart } from '~/packages/core/contactCards/phoneNumbers'
import { escapeMarkup, unescapeMarkup } from '~/packages/core/escapeMarkup'
import { mailAddressOf } from '~/packages/core/mail/fillSignature'
import { splitAtTags } from '~/packages/core/markup/replaceMarkup'
import { isSenderMarkup, senderMarkup } from './senderMarkup'

type Text = string | null | undefined

/** What colleagues say of themselves, as their profile has it. */
export type SenderProfile = {
  display_name?: Text
  email?: Text
  phone?: Text
  job_title?: Text
  bio?: Text
  linkedin_url?: Text
  twitter_url?: Text
  instagram_url?: Text
  facebook_url?: Text
  meeting_link?: Text
  signature?: Text
  avatar_url?: Text
}

const texts = ['name', 'email', 'phone', 'job_title', 'bio', 'signature'] as const
const links = ['linkedin', 'twitter', 'instagram', 'facebook', 'meeting_link', 'avatar_url'] as const
type Field = (typeof texts | typeof links | typeof senderMarkup)[number]
export type SenderFields = Record<`sender.${Field}`, string>

/** A value with braces is not taken for another field. */
const safe = (text: Text) => escapeMarkup(text?.trim() ?? '').replaceAll('{', '&#123;')
/** Only what leads to the web, to mail or to a telephone becomes a link. */
const addressOf = (text: Text) => safe(mailAddressOf(text ?? ''))

const link = (href: string, style: string, words: string) =>
  href ? `<a href="${href}" style="${style}">${words}</a>` : ''
const phoneLink = (phone: string) =>
  phone && link(`tel:${dialledPart(phone).replace(/[^\d+]/g, '')}`, 'color:inherit;text-decoration:none', phone)
const meetingLink = (address: string) => link(address, 'color:#007bff', 'Book a Meeting')
const linkedInLink = (address: string) => link(address, 'color:#0077b5;text-decoration:none', 'LinkedIn')

/** A signature with its links: the one that somebody wrote, or else what is known of them. */
export function buildRichSignature(profile: SenderProfile): string {
  const phone = safe(profile.phone)
  const meeting = meetingLink(addressOf(profile.meeting_link))
  const written = safe(profile.signature)
  if (written) {
    const lines = written.replace(/\r?\n/g, '<br/>')
    const linked = phone ? lines.replace(phone, () => phoneLink(phone)) : lines
    return linked + (meeting && `<br/>${meeting}`)
  }
  const [name, job, email] = [profile.display_name, profile.job_title, profile.email].map(safe)
  return [
    name && `<strong>${name}</strong>`,
    job && `<span style="color:#666">${job}</span>`,
    phoneLink(phone),
    email && link(`mailto:${email}`, 'color:inherit;text-decoration:none', email),
    meeting,
    linkedInLink(addressOf(profile.linkedin_url)),
  ]
    .filter(Boolean)
    .join('<br/>')
}

/** What stands in a mail for `{{sender.name}}` and its kin, ready for markup. Without a profile all of it is empty. */
export function buildSenderMergeFields(profile: SenderProfile | null = null): SenderFields {
  const known = profile ?? {}
  const phone = safe(known.phone)
  const [linkedin, meeting] = [addressOf(known.linkedin_url), addressOf(known.meeting_link)]
  const button =
    'display:inline-block;padding:10px 20px;background:#007bff;color:#ffffff;text-decoration:none;border-radius:6px;font-weight:500'
  return {
    'sender.name': safe(known.display_name),
    'sender.email': safe(known.email),
    'sender.phone': phone,
    'sender.phone_link': phoneLink(phone),
    'sender.job_title': safe(known.job_title),
    'sender.bio': safe(known.bio),
    'sender.linkedin': linkedin,
    'sender.linkedin_button': linkedInLink(linkedin),
    'sender.twitter': addressOf(known.twitter_url),
    'sender.instagram': addressOf(known.instagram_url),
    'sender.facebook': addressOf(known.facebook_url),
    'sender.meeting_link': meeting,
    'sender.meeting_link_button': link(meeting, button, 'Schedule a Meeting'),
    'sender.signature': safe(known.signature),
    'sender.rich_signature': buildRichSignature(known),
    'sender.avatar_url': addressOf(known.avatar_url),
  }
}

const plain = (value: string) => unescapeMarkup(value.replaceAll('&#123;', '{'))

/** The texts among them by their own names, for templates that escape what they show. */
export const senderRecord = (fields: SenderFields): Partial<Record<string, string>> =>
  Object.fromEntries([...texts, ...links].map((name) => [name, plain(fields[`sender.${name}`])]))

/** In one or two braces, with blanks as people type them. */
export const senderPattern = new RegExp(
  String.raw`\{\{?\s*sender\.(${[...texts, ...links, ...senderMarkup].join('|')})\s*\}?\}`,
  'gi',
)

const valueOf = (fields: SenderFields, name: string) => fields[`sender.${name.toLowerCase()}` as keyof SenderFields]

/** The same words where nothing is markup, as in a subject or an address. What is markup by nature is left out there. */
export const fillSenderText = (text: string, fields: SenderFields, write = (value: string) => value): string =>
  text.replace(senderPattern, (_, name: string) =>
    isSenderMarkup(`sender.${name.toLowerCase()}`) ? '' : write(plain(valueOf(fields, name))),
  )

/** Fills a mail. Within a tag, as in an address, only texts may stand. */
export const fillSenderMarkup = (html: string, fields: SenderFields): string =>
  splitAtTags(html)
    .map((part, place) =>
      part.replace(senderPattern, (_, name: string) =>
        place % 2 === 1 && isSenderMarkup(`sender.${name.toLowerCase()}`) ? '' : valueOf(fields, name),
      ),
    )
    .join('')
