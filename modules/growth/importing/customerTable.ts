import { importFields, type ImportField, type ImportKind } from '~/packages/core/customers/importRows'
import { addressParts } from '~/packages/core/people/addressLines'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { jsonText } from '~/packages/db/jsonObject'
import { importFieldNames } from './importFieldNames'

const region = text('crm:stateOrRegion', 'State or region')
/** What the import leaves out, as few files have it. */
const more: Record<ImportKind, Record<string, Text>> = {
  contacts: { state: region, mobile: text('crm:mobile', 'Mobile') },
  companies: { state: region, email: text('crm:email', 'Email'), tax_id: text('crm:vatNumber', 'VAT number') },
}

type Customer = Record<string, Json | undefined> & { address: Json; company?: { name: string } | null }

/** What stands elsewhere in a record than under the name of its column. */
function elsewhere({ address, preferred_language, company }: Customer): Partial<Record<ImportField | 'state', Json>> {
  const { streets, code, city, state, country } = addressParts(address)
  // Some are stored as one text.
  const street = jsonText(address) || streets.filter(Boolean).join(', ')
  return { street, postal_code: code, city, state, country, language: preferred_language, company: company?.name }
}

/** A table with all that is known of customers, which the import reads as well. */
export function customerTable(kind: ImportKind, customers: Customer[]): string[][] {
  const columns: [name: string, head: Text][] = [
    ...importFields[kind].map((field): [string, Text] => [field, importFieldNames[field]]),
    ...Object.entries(more[kind]),
  ]
  const rows = customers.map((customer) => {
    const values: Record<string, Json | undefined> = { ...customer, ...elsewhere(customer) }
    return columns.map(([name]) => jsonText(values[name]))
  })
  return [columns.map(([, { key, english }]) => translations.t(key, english)), ...rows]
}
