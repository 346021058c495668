import type { Sql } from '~/backend/server/database/database'
import { countryDialPrefix, normalizePhoneNumber, phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { countryCode } from '~/packages/core/countries'

/** A number as texts need it. People write it as at home, and without its country it may be a stranger's. */
export async function textNumber(sql: Sql, workspaceId: string, typed: string): Promise<string> {
  const [place] = await sql.query<{ country: string | null }>(
    `select coalesce(country_code, settings #>> '{company_details,country}') as country from workspaces where id = $1`,
    [workspaceId],
  )
  const prefix = phoneCountry(countryCode(place?.country ?? ''))?.prefix
  return prefix || /^\s*(\+|00)/.test(typed) ? normalizePhoneNumber(typed, prefix ?? '') : typed
}

export type PersonPhone = { phone: string; prefix: string | null; country: string | null }

/** The number that somebody has given in their profile. Without its country it may be a stranger's, and is none. */
export function numberOfPerson({ phone, prefix, country }: PersonPhone): string | undefined {
  const known = prefix ?? (country && countryDialPrefix(country))
  return known || /^\s*(\+|00)/.test(phone) ? normalizePhoneNumber(phone, known ?? '') : undefined
}
