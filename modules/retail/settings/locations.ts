export type LocationForm = {
  name: string
  currency: string | null
  country_code: string | null
  /** The company whose books it belongs to. */
  entity_id: string | null
  phone: string | null
  timezone: string | null
}

const written = (value: string | null) => value?.trim() || null

/** A place as it is stored. */
export const locationFields = ({ name, currency, country_code, ...form }: LocationForm) => ({
  name: name.trim(),
  currency: written(currency)?.toUpperCase() ?? null,
  country_code: written(country_code)?.toUpperCase() ?? null,
  entity_id: written(form.entity_id),
  phone: written(form.phone),
  timezone: written(form.timezone),
})
