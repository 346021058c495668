import { wholeName } from '~/packages/core/people/wholeName'

/** What a check looks at. */
export type ContactRow = {
  id: string
  first_name: string | null
  last_name: string | null
  email: string | null
  phone: string | null
  mobile: string | null
  company_id: string | null
}

export type CompanyRow = {
  id: string
  name: string
  domain: string | null
  website: string | null
  phone: string | null
  email: string | null
  created_at: Date | string
}

export type DealRow = {
  id: string
  name: string
  value: string | number | null
  contact_id: string | null
  company_id: string | null
}

export type CustomerRows = { contacts: ContactRow[]; companies: CompanyRow[]; deals: DealRow[] }

export const personName = ({ email, phone, mobile, ...names }: ContactRow): string =>
  wholeName(names) || email || phone || mobile || '—'
