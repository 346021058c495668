import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { publicFileAddress } from '~/packages/db/publicFileAddress'

/** One of our own companies: what everything is issued by. */
export type LegalEntity = Database['public']['Tables']['equity_entities']['Row']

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

/** The address as lines of a letter. */
export function addressLines(company: Pick<LegalEntity, 'address'>, language: string): string[] {
  const { street, city, state, postal_code, country } = addressOf(company)
  const name = /^[A-Z]{2}$/.test(country) ? new Intl.DisplayNames([language], { type: 'region' }).of(country) : country
  return [street, [postal_code, city, state].filter(Boolean).join(' '), name ?? ''].filter(Boolean)
}

/** Logos come from brand kits, with an address, or were uploaded for the company. */
export const logoAddress = (logo: string | null): string | null =>
  !logo || /^(https?:|data:|\/)/.test(logo) ? logo : publicFileAddress('logos', logo)

export type DocumentDefaults = {
  default_tax_rate?: number
  default_payment_terms?: string
  default_valid_days?: number
  footer_text?: string
  terms_url?: string
  legal_disclaimer?: string
}

/** With what the papers of a company begin. */
export function documentDefaultsOf(company: Pick<LegalEntity, 'metadata'> | null): DocumentDefaults {
  const stored = jsonObject(jsonObject(company?.metadata ?? null).document_defaults)
  const word = (name: string) => (typeof stored[name] === 'string' ? stored[name] : undefined)
  const number = (name: string) => (typeof stored[name] === 'number' ? stored[name] : undefined)
  return {
    default_tax_rate: number('default_tax_rate'),
    default_payment_terms: word('default_payment_terms'),
    default_valid_days: number('default_valid_days'),
    footer_text: word('footer_text'),
    terms_url: word('terms_url'),
    legal_disclaimer: word('legal_disclaimer'),
  }
}

/** The days in "Payment within 14 days"; undefined where the terms name none. */
export function daysToPay(terms: string | undefined): number | undefined {
  const found = /\b(\d{1,3})\b/.exec(terms ?? '')?.[1]
  return found ? Number(found) : undefined
}
