import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { publicFileAddress } from '~/packages/db/publicFileAddress'

/** One of our own companies: what everything is issued by. */
export type LegalEntity = Database['public']['Tables']['equity_entities']['Row']

/** The company that is meant where nobody chose one. */
export const primaryCompany = (companies: LegalEntity[]): LegalEntity | undefined =>
  companies.find(({ is_primary }) => is_primary) ?? companies[0]

export type CompanyAddress = { street: string; city: string; state: string; postal_code: string; country: string }

export function addressOf({ address }: Pick<LegalEntity, 'address'>): CompanyAddress {
  const stored = jsonObject(address)
  const word = (name: string) => (typeof stored[name] === 'string' ? stored[name] : '')
  return {
    street: word('street'),
    city: word('city'),
    state: word('state'),
    postal_code: word('postal_code'),
    country: word('country'),
  }
}

/** Logos come from brand kits, with an address, or were uploaded for the company. */
export const logoAddress = (logo: string | null): string | null =>
  !logo || /^(https?:|data:|\/)/.test(logo) ? logo : publicFileAddress('logos', logo)
