import { type Text, text } from '~/packages/core/text'
import { countryName } from '~/packages/core/countries'
import { translations } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import type { CompanyEntity } from './companyDetails'

/** What of a company a text can show, with the words for it. */
export const companyFieldLabels: Record<string, Text> = {
  legal_name: text('editor:company.legalName', 'Legal name'),
  phone: text('editor:company.phone', 'Phone'),
  email: text('editor:company.email', 'Email'),
  website: text('editor:company.website', 'Website'),
  'address.line1': text('editor:company.street', 'Street'),
  'address.postal_code': text('editor:company.postalCode', 'Postcode'),
  'address.city': text('editor:company.city', 'City'),
  'address.state': text('editor:company.state', 'State or region'),
  'address.country': text('editor:company.country', 'Country'),
  registration_number: text('editor:company.number', 'Company number'),
  tax_id: text('editor:company.taxNumber', 'Tax number'),
}

/** What a company says of itself, else what the settings of the workspace know; empty where neither does. */
export function resolveCompanyField(field: string, company: CompanyEntity | undefined, details: JsonObject): string {
  const address = jsonObject(company?.address)
  const own: JsonObject = { ...company }
  const sources: Record<string, (Json | undefined)[]> = {
    legal_name: [own.legal_name, own.entity_name, details.legal_name],
    email: [own.email, details.email],
    phone: [own.phone, details.phone],
    website: [own.website, details.website],
    tax_id: [own.tax_id, details.vat_number],
    registration_number: [own.registration_number, details.registration_number],
    'address.line1': [address.street, address.line1, details.address_line1],
    'address.city': [address.city, details.city],
    'address.state': [address.state, details.state],
    'address.postal_code': [address.postal_code, details.postal_code],
    'address.country': [address.country, details.country],
  }
  for (const value of sources[field] ?? []) {
    const words = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
    if (words) return field === 'address.country' ? countryName(words, translations.language) : words
  }
  return ''
}
