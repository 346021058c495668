import type { Sql } from '~/backend/server/database/database'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { postalAddressOf } from '~/packages/core/marketing/campaignMail'
import { addressLines } from '~/packages/core/people/addressLines'
import {
  companyDetailsOf,
  mapCompanyEntityToDetails,
  type CompanyEntity,
} from '~/packages/core/workspace/companyDetails'
import type { Json } from '~/packages/db/database.types'

/** Of the workspace `w`, as those see it to whom it writes. */
export const lookColumns = `
  coalesce(nullif(w.settings ->> 'branding_logo_url', ''), w.settings -> 'branding' ->> 'logo_url', w.brand_logo_url, w.logo_url) as logo,
  coalesce(nullif(w.settings ->> 'branding_primary_color', ''), w.settings -> 'branding' ->> 'primary_color', w.brand_primary_color) as color`

/** A logo as mail programs show it: by its whole address, and never as a drawing. */
export function logoInMail(logo: string | null | undefined, address: string): string | undefined {
  if (!logo || logo.endsWith('.svg')) return undefined
  const place = /^(?:https?:|data:|\/)/.test(logo) ? logo : `/storage/v1/object/public/logos/${logo}`
  const whole = /^\/(?!\/)/.test(place) ? address + place : place
  return /^https?:/.test(whole) ? whole : undefined
}

export type CompanyLook = {
  logo?: string
  color: string | null
  /** Nothing where only its name is known. */
  postalAddress: (language: string) => string
}

type Found = {
  name: string
  logo: string | null
  color: string | null
  details: Json
  /** The company that writes, where it is not the first one of the workspace. */
  other: (CompanyEntity & { logo_url: string | null }) | null
  /** The brand of that one, where it has its own. */
  kit: { logo_url?: string | null; primary_color?: string | null } | null
}

const find = `
  select w.name, ${lookColumns}, w.settings -> 'company_details' as details, to_jsonb(e) as other,
    case when e.brand_kit_id is not null then e.metadata -> 'brand_branding' end as kit
  from workspaces w left join equity_entities e on e.id = $2 and e.workspace_id = w.id and e.is_primary is not true where w.id = $1`

type Written = Pick<Message, 'workspace_id' | 'entity_id' | 'company' | 'headers' | 'isOfPlatform'>

/** How the company looks that writes a mail; undefined where the platform writes. */
export async function companyLook(
  sql: Sql,
  { workspace_id, entity_id, company, headers, isOfPlatform }: Written,
  address: string,
): Promise<CompanyLook | undefined> {
  if (!workspace_id || isOfPlatform || !(company || headers?.from)) return undefined
  const [found] = await sql.query<Found>(find, [workspace_id, entity_id ?? null])
  if (!found) return undefined
  const { name, logo, color, details, other, kit } = found
  const own = companyDetailsOf(other ? mapCompanyEntityToDetails(other) : details)
  return {
    logo: logoInMail(kit?.logo_url || other?.logo_url || logo, address),
    color: kit?.primary_color || color,
    postalAddress: (language) => (addressLines(own, language).length > 0 ? postalAddressOf(own, name, language) : ''),
  }
}
