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
/** The same for the number by which taxes are paid, where nobody knows the word VAT. */
const taxNumbers: Record<string, string> = {
  AU: 'ABN',
  CA: 'GST/HST',
  IN: 'GSTIN',
  NZ: 'GST',
  SG: 'GST',
  US: 'EIN',
}
const ownWords: Record<string, Record<string, string>> = {
  'company.registration_number': registers,
  'company.vat_number': taxNumbers,
}
const ownWord = ({ path }: Fact, country: string): string | undefined => ownWords[path]?.[countryCode(country) ?? '']

/** What stands before the number by which somebody pays taxes. That of Switzerland has a German name of its own. */
export const vatWord = (number: string, t: Translate): string =>
  number.startsWith('CHE') ? t('letters:paper.vatSwiss', 'VAT') : paperWord('VAT', t)

/** What stands before a fact, in the language of its reader. */
export const factWord = (fact: Fact, value: string, country: string, t: Translate): string =>
  ownWord(fact, country) ?? (fact.path === 'company.vat_number' ? vatWord(value, t) : paperWord(fact.before.trim(), t))

/** A template that calls the numbers of the company as they are called at home. */
export const withRegister = (template: string, country: string): string =>
  companyFacts.reduce((text, fact) => {
    const own = ownWord(fact, country)
    return own ? text.replaceAll(`${fact.before}{{${fact.path}}}`, `${own} {{${fact.path}}}`) : text
  }, template)

/** A template that calls the tax numbers of both sides as their reader knows them. */
export const withVatWords = (template: string, numbers: Record<string, unknown>, t: Translate): string =>
  Object.entries(numbers).reduce(
    (text, [path, number]) =>
      typeof number === 'string' ? text.replaceAll(`VAT {{${path}}}`, `${vatWord(number, t)} {{${path}}}`) : text,
    template,
  )

/** What stands below each paper, in lines of their own. */
export const footTexts: Fact[] = [
  { path: 'defaults.footer_text', before: '' },
  { path: 'defaults.terms_url', before: 'Terms: ' },
  { path: 'defaults.legal_disclaimer', before: '' },
]
