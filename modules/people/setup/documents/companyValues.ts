import { addressLine } from '~/packages/core/people/addressLines'
import type { LegalEntity } from '~/shared/companies/companies'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

type Company = Pick<
  LegalEntity,
  'entity_name' | 'legal_name' | 'registration_number' | 'tax_id' | 'jurisdiction' | 'address'
>

/** What a document can say of the company that issues it, by the names of its gaps. */
export function entityTemplateValues(company: Company | undefined): Record<string, string> {
  if (!company) return {}
  return {
    company_legal_name: company.legal_name || company.entity_name,
    company_registration_number: company.registration_number || company.tax_id || '',
    company_address: addressLine(company.address),
    jurisdiction: company.jurisdiction ?? '',
    governing_law_jurisdiction: company.jurisdiction ?? '',
  }
}

/** Fills what is known of the company into a document, with its logo above. Other gaps stay for whoever is hired. */
export function withCompany(html: string, company: Company | undefined, logo: string | null): string {
  const values = entityTemplateValues(company)
  const filled = html.replaceAll(/\{\{\s*(\w+)\s*\}\}/g, (gap, name: string) => escapeMarkup(values[name] ?? '') || gap)
  return company && logo
    ? `<p><img src="${escapeMarkup(logo)}" alt="${escapeMarkup(company.entity_name)}" width="120"></p>${filled}`
    : filled
}
