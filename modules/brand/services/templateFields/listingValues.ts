import type { FunctionAnswer } from '~/packages/db/callFunction'
import { normalName } from './normalName'
import { matchProfileColumn } from './profileColumns'
import type { TemplateField } from './templateField'

/** What is known of a house or flat. */
export type PropertyListing = NonNullable<FunctionAnswer<'property-listing'>['listing']>

/** Other words for the values of a listing, beside their own names. */
const aliases: { [name: string]: string | undefined } = {
  propertyaddress: 'address',
  streetaddress: 'address',
  zip: 'postal_code',
  zipcode: 'postal_code',
  postcode: 'postal_code',
  askingprice: 'price',
  listprice: 'price',
  beds: 'bedrooms',
  baths: 'bathrooms',
  area: 'living_area',
  livingspace: 'living_area',
  lot: 'lot_size',
  built: 'year_built',
  agent: 'agent_name',
}
const values = [
  'address',
  'city',
  'postal_code',
  'price',
  'bedrooms',
  'bathrooms',
  'living_area',
  'lot_size',
  'year_built',
  'property_type',
  'description',
  'agent_name',
  'agent_phone',
  'agent_email',
]
const agentPhoto = 'agent_photo'
const byName = new Map([...values, agentPhoto].map((key) => [normalName(key), key]))
const keyNamed = (name: string | undefined) => byName.get(normalName(name)) ?? aliases[normalName(name)]

const isPicture = ({ type }: TemplateField) => type === 'image'

/** Which value of a listing a field is about. */
export function matchListingKey(field: TemplateField, { tagOnly = false } = {}): string | undefined {
  const { _serverTag: tag, label, key } = field
  const names = tagOnly ? [tag] : [tag, label, /^(text|image)_/.test(key) ? undefined : key]
  return names.map(keyNamed).find((found) => found !== undefined && (found === agentPhoto) === isPicture(field))
}

/** Whether a text only says what belongs in its place: "Your name" in the field "Name". */
export function defaultLooksLikePlaceholder({
  defaultValue,
  label,
  _serverTag: tag,
  key,
}: Pick<TemplateField, 'defaultValue' | 'label' | '_serverTag' | 'key'>): boolean {
  const said = normalName(typeof defaultValue === 'string' ? defaultValue : '')
  if (!said) return true
  return [label, tag, key]
    .map(normalName)
    .some((name) => name === said || (name.length >= 4 && (said.includes(name) || name.includes(said))))
}

const isAddress = (value: string) => /^https?:\/\//i.test(value)

function takesPicture({ permissions }: TemplateField): boolean {
  if (!permissions) return true
  const { allowUploads, allowPersonalAssets, allowWorkspaceAssets, allowStockImages } = permissions
  return allowUploads || allowPersonalAssets || allowWorkspaceAssets || allowStockImages
}

/** Logos and pictures of the brand stay those of the brand. */
const isEligible = (field: TemplateField) =>
  (field.type === 'text' || isPicture(field)) &&
  field.permissions?.editable !== false &&
  !field._assetBinding &&
  (!isPicture(field) || takesPicture(field))

/** What a listing says in the fields of a template. Its photos go into the pictures that are still open, in their order. */
export function listingValuesForFields(
  fields: TemplateField[],
  listing: PropertyListing | null | undefined,
): { [key: string]: string } {
  if (!listing) return {}
  const found: { [key: string]: string } = {}
  const eligible = fields.filter(isEligible)
  for (const field of eligible) {
    const fed = field._feedKey ? listing.values[field._feedKey] : undefined
    const named = field._feedKey ? undefined : matchListingKey(field, { tagOnly: true })
    const value = fed ?? (named && defaultLooksLikePlaceholder(field) ? listing.values[named] : undefined)
    if (value && (!isPicture(field) || isAddress(value))) found[field.key] = value
  }
  const used = new Set(Object.values(found))
  const photos = listing.photos.filter((photo) => photo !== '' && !used.has(photo))
  const isOfPerson = (field: TemplateField) =>
    matchListingKey(field) === agentPhoto || matchProfileColumn(field) !== null
  const open = eligible.filter((field) => isPicture(field) && !(field.key in found) && !isOfPerson(field))
  for (const [place, { key }] of open.entries()) {
    const photo = photos[place]
    if (photo) found[key] = photo
  }
  return found
}
