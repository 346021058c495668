import { givenName } from '~/packages/core/mail/fillNames'
import { spokenName } from '~/packages/core/people/spokenName'
import { senderPattern } from './senderFields'

export type Recipient = { name: string | null; email: string | null }

const forms: [field: string, short: string, value: 'first' | 'whole' | 'email'][] = [
  ['contact.first_name', 'first_name', 'first'],
  ['contact.full_name', 'name', 'whole'],
  ['contact.email', 'email', 'email'],
]

/** Fields stand in one or two braces, the long ones with blanks as people type them. */
const patterns = [
  ...forms.map(
    ([field, , value]) => [new RegExp(`\\{\\{?\\s*${field.replace('.', '\\.')}\\s*\\}?\\}`, 'gi'), value] as const,
  ),
  ...forms.map(([, short, value]) => [new RegExp(`\\{\\{${short}\\}\\}|\\{${short}\\}`, 'gi'), value] as const),
]

/** Fills the fields of a text for one person. In HTML the values are escaped, since anybody may have chosen them. */
export function personalizeText(text: string, { name, email }: Recipient, escape = (value: string) => value): string {
  const whole = spokenName(name ?? '', email)
  const values = { first: givenName(name, email) || 'there', whole: whole || 'there', email: email ?? '' }
  return patterns.reduce((filled, [pattern, value]) => filled.replace(pattern, () => escape(values[value])), text)
}

/** Fills what is known of a person. All else stays as it is, for whoever writes to see. */
export function fillKnownFields(text: string, { name, email }: Recipient, escape = (value: string) => value): string {
  const whole = name && spokenName(name, email)
  const values = { first: givenName(name, email), whole, email: email?.trim() }
  return patterns.reduce((filled, [pattern, value]) => {
    const known = values[value]
    return known ? filled.replace(pattern, () => escape(known)) : filled
  }, text)
}

const others = /\{\{[^{}<>]{1,60}\}\}|\{[\p{L}_][\p{L}\d_. ]{0,40}\}/gu

/** What stands in braces as a field and is none: readers would see it as it stands. */
export function unknownFields(text: string): string[] {
  const known = [...patterns.map(([pattern]) => pattern), senderPattern, /\{\{unsubscribe_url\}\}/g]
  const rest = known.reduce((left, pattern) => left.replace(pattern, ' '), text)
  return [...new Set(rest.match(others) ?? [])]
}

/** All fields that still stand in a text, whether something could fill them or not. */
export const openFields = (text: string): string[] => [...new Set(text.match(others) ?? [])]
