import { countryCode } from '~/packages/core/countries'
import { paperWord } from '~/packages/core/documents/paperWords'
import type { Translate } from '~/packages/core/translations'

/** What is said of the company that sends a paper: the name of the value, and what stands before it. */
type Fact = { path: string; before: string }

/** Who sends it. Whatever draws a paper takes these from here, and says at its end what it hasn't said further up. */
export const companyFacts: Fact[] = [
  { path: 'company.address', before: '' },
  { path: 'company.registration_number', before: 'Reg. no. ' },
  { path: 'company.vat_number', before: 'VAT ' },
]

/** What companies call their number where they are registered. It is no other number for readers elsewhere. */
const registers: Record<string, string> = {
  BR: 'CNPJ',
  DK: 'CVR-nr.',
  FI: 'Y-tunnus',
  GR: 'Αρ. ΓΕΜΗ',
  IT: 'N. REA',
  JP: '法人番号',
  NL: 'KvK-nr.',
  NO: 'Org.nr.',
  PT: 'NIPC',
  SE: 'Org.nr',
  SK: 'IČO',
}
const numberOfCompany = 'company.registration_number'

/** What stands before a fact, in the language of its reader. */
export function factWord({ path, before }: Fact, country: string, t: Translate): string {
  const register = path === numberOfCompany && registers[countryCode(country) ?? '']
  return register || paperWord(before.trim(), t)
}

/** A template that calls the number of the company as it is called at home. */
export function withRegister(template: string, country: string): string {
  const register = registers[countryCode(country) ?? '']
  return register
    ? template.replaceAll(`Reg. no. {{${numberOfCompany}}}`, `${register} {{${numberOfCompany}}}`)
    : template
}

/** What stands below each paper, in lines of their own. */
export const footTexts: Fact[] = [
  { path: 'defaults.footer_text', before: '' },
  { path: 'defaults.terms_url', before: 'Terms: ' },
  { path: 'defaults.legal_disclaimer', before: '' },
]
