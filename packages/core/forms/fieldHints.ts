import type { ContactFormField } from './contactForm'

/** What browsers fill in by themselves. */
export function autoCompleteOf({ type, key }: ContactFormField): string | undefined {
  if (type === 'email') return 'email'
  if (type === 'phone') return 'tel'
  if (/first_?name|fornavn/.test(key)) return 'given-name'
  if (/last_?name|etternavn/.test(key)) return 'family-name'
  if (/company|firma/.test(key)) return 'organization'
  return /(^|_)(name|navn)$/.test(key) ? 'name' : undefined
}

export const inputTypes: Partial<Record<ContactFormField['type'], string>> = {
  email: 'email',
  phone: 'tel',
  date: 'date',
}
