import { escapeVcardText } from '~/packages/core/contactCards/buildVCard'
import { isFamilyFirst } from '~/packages/core/people/wholeName'
import { nameOfContact, type MailContactRow } from './mailContacts'

type Card = Pick<
  MailContactRow,
  'name' | 'email' | 'phone' | 'company' | 'job_title' | 'address' | 'birthday' | 'notes' | 'groups'
>

/** The last word is the family name, where names do not begin with it. */
function splitName(name: string): [family: string, given: string] {
  const words = name.trim().split(/\s+/)
  const family = words.length < 2 ? '' : isFamilyFirst(words) ? words.shift() : words.pop()
  return [family ?? '', words.join(' ')]
}

function cardOf(contact: Card): string[] {
  const name = nameOfContact(contact)
  const [family, given] = splitName(name)
  const line = (start: string, value: string | null, end = '') =>
    value ? [`${start}${escapeVcardText(value)}${end}`] : []
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `FN:${escapeVcardText(name)}`,
    `N:${escapeVcardText(family)};${escapeVcardText(given)};;;`,
    `EMAIL;TYPE=INTERNET:${escapeVcardText(contact.email)}`,
    ...line('TEL;TYPE=CELL:', contact.phone),
    ...line('ORG:', contact.company),
    ...line('TITLE:', contact.job_title),
    ...line('ADR;TYPE=HOME:;;', contact.address, ';;;;'),
    ...line('BDAY:', contact.birthday),
    ...line('NOTE:', contact.notes),
    ...(contact.groups.length > 0 ? [`CATEGORIES:${contact.groups.map(escapeVcardText).join(',')}`] : []),
    'END:VCARD',
  ]
}

/** Contacts as other address books read them. */
export const contactsToVcard = (contacts: Card[]): string => `${contacts.flatMap(cardOf).join('\r\n')}\r\n`
