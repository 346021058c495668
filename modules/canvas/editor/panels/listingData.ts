import type { ListingTerms } from '~/shared/editor/projects/listingQuery'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

/** The house or flat that a design was made for, as its metadata names it. */
export function listingTermsOf({ search_params: named }: DesignMetadata): ListingTerms | undefined {
  if (!Array.isArray(named)) return undefined
  return named.find((one): one is ListingTerms =>
    [one?.search_key, one?.search_term].every((part) => typeof part === 'string' && part !== ''),
  )
}

const names: Record<string, Text | undefined> = {
  address: text('editor:panels.redfin.address', 'Address'),
  city: text('editor:panels.redfin.city', 'City'),
  postal_code: text('editor:panels.redfin.postalCode', 'Postal code'),
  price: text('editor:panels.redfin.price', 'Price'),
  bedrooms: text('editor:panels.redfin.bedrooms', 'Bedrooms'),
  bathrooms: text('editor:panels.redfin.bathrooms', 'Bathrooms'),
  living_area: text('editor:panels.redfin.livingArea', 'Living area'),
  lot_size: text('editor:panels.redfin.lotSize', 'Lot size'),
  year_built: text('editor:panels.redfin.yearBuilt', 'Year built'),
  property_type: text('editor:panels.redfin.propertyType', 'Kind of property'),
  description: text('editor:panels.redfin.description', 'Description'),
  agent_name: text('editor:panels.redfin.agentName', 'Agent'),
  agent_phone: text('editor:panels.redfin.agentPhone', 'Phone of the agent'),
  agent_email: text('editor:panels.redfin.agentEmail', 'Email of the agent'),
}

/** What a value of the service is called; by its own name where that is not known. */
export function nameOfValue(key: string): string {
  const known = names[key]
  if (known) return translations.t(known.key, known.english)
  const words = key.replaceAll(/[_-]+/g, ' ').trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}
