import { countryCode } from '~/packages/core/countries'
import type { Translate } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { type JsonObject, jsonObject, jsonText } from '~/packages/db/jsonObject'

const union = new Set('AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IT LT LU LV MT NL PL PT RO SE SI SK'.split(' '))

/** Whether a company there has customers in other countries of the European Union, who may want their number on a paper. */
export const isInUnion = (country: string | null | undefined): boolean => union.has(country ?? '')

/** Places whose companies pay the tax of another country. */
const taxedWith: Record<string, string> = { IM: 'GB', LI: 'CH', MC: 'FR' }

function areaOf(country: string): string | undefined {
  const code = countryCode(country)
  return code && (taxedWith[code] ?? code)
}

/** Why a sale bears no tax at home: its customer pays it in their own country of the European Union, or it leaves for another one. */
export type TaxAbroad = 'reverse' | 'export'

type Customer = { country: string; taxId?: string | null }

/**
 * Whether a sale to a customer abroad is free of the tax at home. Within the European Union it is so for companies, which have a tax
 * number. `internal.is_taxed_abroad` in the database says the same.
 */
export function taxAbroad(home: string, { country, taxId }: Customer): TaxAbroad | undefined {
  const [from, to] = [areaOf(home), areaOf(country)]
  if (!from || !to || from === to) return undefined
  if (!union.has(from) || !union.has(to)) return 'export'
  return /\d/.test(taxId ?? '') ? 'reverse' : undefined
}

type Addressed = { address?: Json; tax_id?: string | null } | null | undefined

/** Whether a letter arrives there: new customers begin with a country alone. */
export const isPlace = ({ street, city, postal_code }: JsonObject) => Boolean(street || city || postal_code)

/** Where the customer of a paper is, by the address that stands on it. */
export function placeOfCustomer(company: Addressed, contact: Addressed): Customer {
  const [ofCompany, ofContact] = [jsonObject(company?.address), jsonObject(contact?.address)]
  const isOfContact = !isPlace(ofCompany) && (isPlace(ofContact) || !ofCompany.country)
  return { country: jsonText((isOfContact ? ofContact : ofCompany).country), taxId: company?.tax_id }
}

type Sold = {
  /** Of the company that sells, and the tax that its papers usually have. */
  home: string
  usualRate: Json | undefined
  company: Addressed
  contact: Addressed
  tax: number | null | undefined
  total: number | null | undefined
}

/** What a paper without tax has to say of that; nothing where its customer is at home, or its seller has no tax to charge. */
export function whyUntaxed({ home, usualRate, company, contact, tax, total }: Sold, t: Translate): string | undefined {
  const reason = usualRate && !tax && total ? taxAbroad(home, placeOfCustomer(company, contact)) : undefined
  if (!reason) return undefined
  return reason === 'reverse'
    ? t(
        'letters:paper.reverseCharge',
        'Reverse charge: the customer accounts for the VAT (Articles 138 and 196 of Directive 2006/112/EC).',
      )
    : t('letters:paper.export', 'Export: no tax is charged on sales to other countries.')
}
