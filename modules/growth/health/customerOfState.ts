import { companyAddress } from '~/shared/customers/company'
import { contactAddress, contactName } from '~/shared/customers/contact'
import type { CustomerState } from './healthData'

type Whose = Pick<CustomerState, 'company' | 'contact'>

/** How the customer is called whose state it is, and where their page is. */
export const nameOf = ({ company, contact }: Whose) => company?.name ?? (contact ? contactName(contact) : '—')
export const addressOf = ({ company, contact }: Whose) =>
  company ? companyAddress(company.id) : contact ? contactAddress(contact.id) : undefined
