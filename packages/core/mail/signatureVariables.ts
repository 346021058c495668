import { addressLine } from '~/packages/core/people/addressLines'
import { wholeName } from '~/packages/core/people/wholeName'

/** What a signature may say of a person. */
const profileKeys = [
  'first_name',
  'last_name',
  'display_name',
  'job_title',
  'company',
  'business_name',
  'department',
  'email',
  'phone',
  'website_url',
  'linkedin_url',
  'twitter_url',
  'instagram_url',
  'facebook_url',
  'avatar_url',
  'logo_url',
  'address_line_1',
  'address_line_2',
  'city',
  'state',
  'country',
  'postal_code',
  'meeting_link',
] as const

export type SignatureProfile = Partial<Record<(typeof profileKeys)[number], string | null>>

export function toSignatureProfile(row: Record<string, unknown> | null | undefined): SignatureProfile {
  if (!row) return {}
  const textOf = (value: unknown) =>
    value === null || value === undefined ? null : typeof value === 'string' ? value : JSON.stringify(value)
  return Object.fromEntries(profileKeys.map((key) => [key, textOf(row[key])]))
}

/** Pictures that lie with us have addresses without a host, which nobody else could open. */
export function withWholeAddresses(profile: SignatureProfile, origin: string): SignatureProfile {
  const whole = (address: string | null | undefined) => (address?.startsWith('/') ? origin + address : address)
  return { ...profile, avatar_url: whole(profile.avatar_url), logo_url: whole(profile.logo_url) }
}

type MailboxWords = { tagline?: string | null; mailboxEmail?: string | null; mailboxDisplayName?: string | null }

const trimmed = (text: string | null | undefined) => text?.trim() ?? ''

/** What stands for the placeholders of a signature. Whatever is missing is an empty text. */
export function buildSignatureVariables(profile: SignatureProfile, mailbox: MailboxWords = {}) {
  const name = wholeName(profile)
  const displayName = trimmed(profile.display_name)
  return {
    first_name: trimmed(profile.first_name),
    last_name: trimmed(profile.last_name),
    full_name: name || displayName,
    display_name: displayName || name,
    job_title: trimmed(profile.job_title),
    department: trimmed(profile.department),
    company: trimmed(profile.business_name) || trimmed(profile.company),
    // Answers go to the mailbox that sends, which may have another address than the person signs in with.
    email: trimmed(mailbox.mailboxEmail) || trimmed(profile.email),
    phone: trimmed(profile.phone),
    website: trimmed(profile.website_url),
    linkedin_url: trimmed(profile.linkedin_url),
    twitter_url: trimmed(profile.twitter_url),
    instagram_url: trimmed(profile.instagram_url),
    facebook_url: trimmed(profile.facebook_url),
    avatar_url: trimmed(profile.avatar_url),
    logo_url: trimmed(profile.logo_url),
    meeting_link: trimmed(profile.meeting_link),
    address: addressLine(profile),
    tagline: trimmed(mailbox.tagline),
    mailbox_email: trimmed(mailbox.mailboxEmail),
    mailbox_display_name: trimmed(mailbox.mailboxDisplayName),
  }
}

export type SignatureVariables = ReturnType<typeof buildSignatureVariables>
