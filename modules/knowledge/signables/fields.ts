import { wholeName } from '~/packages/core/people/wholeName'
import { keysIn, type SignableField, type SignableFieldType } from '~/packages/core/knowledge/signableDocument'
import { translations } from '~/packages/core/translations'

/** Whose name, address and so on a field asks for stands before it, if at all. */
const whose = /^(client|customer|contact|recipient|signer)_/

/** "Client name" and "client.name" ask for the same. */
const plainName = (key: string) =>
  key
    .toLowerCase()
    .replaceAll(/[\s.-]/g, '_')
    .replace(whose, '')

/** What somebody else signs, such as the company, is no signature of the recipient. */
function typeOf(key: string): SignableFieldType {
  const name = plainName(key)
  if (name === 'signature') return 'signature'
  return /(^|_)(date|today)$/.test(name) ? 'date' : 'text'
}

/** What a field is called until somebody names it. */
function labelOf(key: string): string {
  if (key === 'signature') return translations.t('signables:field.signature', 'Signature')
  if (key === 'date') return translations.t('signables:field.date', 'Date')
  return key.replaceAll(/[._]/g, ' ')
}

/** The fields of a text. Without a place to sign there is one at its end. */
export function findFields(html: string): SignableField[] {
  const found = keysIn(html).map((key, place): SignableField => ({
    id: `placeholder-${place}`,
    key,
    label: labelOf(key),
    type: typeOf(key),
    required: key === 'signature' || key.includes('name'),
  }))
  if (found.some(({ type }) => type === 'signature')) return found
  return [
    ...found,
    {
      id: 'placeholder-signature',
      key: 'signature',
      label: translations.t('signables:field.signatureBlock', 'Signature Block'),
      type: 'signature',
      required: true,
    },
  ]
}

/** The text of a template, in which each signature has its place. */
export function withSignatures(html: string, fields: SignableField[]): string {
  const written = new Set(keysIn(html))
  const missing = fields.filter(({ key, type }) => type === 'signature' && !written.has(key))
  return html + missing.map(({ key }) => `<p>{{${key}}}</p>`).join('')
}

/** What the record of a contact knows. */
export type KnownContact = {
  first_name: string | null
  last_name: string | null
  email: string | null
  phone: string | null
  mobile: string | null
  job_title: string | null
  city: string | null
  country: string | null
  company: { name: string | null } | null
}

/** What a field says for a person by itself, by its name in the document. */
export function knownValue(key: string, person: Partial<KnownContact>): string | undefined {
  const { first_name, last_name, company } = person
  const name = wholeName({ first_name, last_name })
  const values: Record<string, string | null | undefined> = {
    name,
    full_name: name,
    first_name,
    last_name,
    email: person.email,
    email_address: person.email,
    phone: person.phone ?? person.mobile,
    company: company?.name,
    company_name: company?.name,
    title: person.job_title,
    job_title: person.job_title,
    city: person.city,
    country: person.country,
  }
  const own = plainName(key)
  return (Object.hasOwn(values, own) && values[own]) || undefined
}

export type Recipient = {
  id: string
  contactId: string | null
  name: string
  email: string
  company: string
  known: Partial<KnownContact>
}

/**
 * What the document of one recipient says. What is typed holds for all; where several get it, an empty field leaves to each of them
 * what is known of them.
 */
export function valuesFor(
  { known }: Pick<Recipient, 'known'>,
  fields: SignableField[],
  typed: Record<string, string | undefined>,
  isOnly: boolean,
): Record<string, string> {
  const valueOf = ({ key }: SignableField) =>
    (isOnly ? typed[key] : typed[key]?.trim() || undefined) ?? knownValue(key, known) ?? ''
  return Object.fromEntries(
    fields.flatMap((field) => (field.type === 'signature' ? [] : [[field.key, valueOf(field)]])),
  )
}
