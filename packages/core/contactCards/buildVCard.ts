import { wholeName } from '~/packages/core/people/wholeName'

const fields = [
  'firstName',
  'lastName',
  'phone',
  'email',
  'organization',
  'jobTitle',
  'website',
  'address',
  'linkedin',
] as const

export type ContactCard = Partial<Record<(typeof fields)[number], string | null>>

/** A value as cards hold it. */
export const escapeVcardText = (text: string): string =>
  text
    .replaceAll('\\', '\\\\')
    .replaceAll(/\r?\n/g, '\\n')
    .replaceAll(/[,;]/g, (mark) => `\\${mark}`)

/** A contact as address books read it; null without a name, a number or an address. */
export function buildVCard(card: ContactCard): string | null {
  const [first = '', last = '', phone, email, organization, jobTitle, website, address, linkedin] = fields.map(
    (field) => escapeVcardText((card[field] ?? '').trim()),
  )
  const fullName = wholeName({ first_name: first, last_name: last })
  const shown = fullName || phone || email
  if (!shown) return null
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:${last};${first};;;`,
    `FN:${shown}`,
    organization && `ORG:${organization}`,
    jobTitle && `TITLE:${jobTitle}`,
    phone && `TEL;TYPE=CELL:${phone}`,
    email && `EMAIL;TYPE=INTERNET:${email}`,
    website && `URL:${website}`,
    address && `ADR;TYPE=WORK:;;${address};;;;`,
    linkedin && `X-SOCIALPROFILE;type=linkedin:${linkedin}`,
    'END:VCARD',
  ]
    .filter(Boolean)
    .join('\r\n')
}
