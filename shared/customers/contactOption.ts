import type { Option } from '~/shared/ui/options'
import { contactName, type Contact } from './contact'
import { companyOption } from './pickedCompany'

type Named = Pick<Contact, 'id' | 'first_name' | 'last_name' | 'email' | 'phone' | 'avatar_url'>

const optionOf = (contact: Named): Option => ({
  value: contact.id,
  label: contactName(contact),
  face: { url: contact.avatar_url },
})

export const contactOption = (contact: Named | null | undefined): Option | null => (contact ? optionOf(contact) : null)

/** With the company that the person works for. */
export type ContactOption = Option & { company?: Option | null }

export const contactOptionColumns =
  'id, first_name, last_name, email, phone, avatar_url, company:hub_companies(id, name, logo_url)'

export const contactWithCompany = (
  contact: Named & { company: Parameters<typeof companyOption>[0] },
): ContactOption => ({
  ...optionOf(contact),
  note: contact.company?.name,
  company: companyOption(contact.company),
})
