import { service, type Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import type { SigningLook } from '~/packages/core/signing/openedSigning'

type Found = Omit<SigningLook, 'picture'> & { picture: string | null }

/** In the words and colours that the workspace has chosen for its signing pages. */
const read = `
  select signs - '{color,country}'::text[]
      || jsonb_build_object('name', coalesce(e.entity_name, nullif(w.settings ->> 'branding_company_name', ''), w.name)) as workspace,
    case when w.settings ->> 'signing_page_show_branding' is distinct from 'false' then
      coalesce(case when e.id is not null then signs ->> 'color' end, nullif(w.settings ->> 'branding_primary_color', ''), w.settings -> 'branding' ->> 'primary_color', w.brand_primary_color) end as color,
    case when e.logo_url is null and e.brand_kit_id is null then nullif(w.settings ->> 'branding_logo_url', '') end as logo,
    w.settings ->> 'signing_page_show_logo' is distinct from 'false' as "hasLogo",
    w.settings ->> 'signing_page_show_branding' is distinct from 'false' as "hasName",
    nullif(w.settings ->> 'signing_page_background_color', '') as ground,
    nullif(w.settings ->> 'signing_page_background_image', '') as picture,
    coalesce(w.settings ->> 'signing_page_welcome_message', '') as welcome,
    coalesce(w.settings ->> 'signing_page_legal_disclaimer', '') as legal,
    coalesce(w.settings ->> 'signing_page_completion_message', '') as completion
  from workspaces w left join equity_entities e on e.id = $2 and e.workspace_id = w.id and e.is_primary is not true
    cross join lateral internal.seller_signs(w, e.id) signs
  where w.id = $1`

/** The company that grants the shares about which an envelope `e` is. */
export const grantingCompany = `
  (select g.entity_id from equity_grant_signings a join equity_grants g on g.id = a.grant_id where a.envelope_id = e.id limit 1)`

/** `entityId` is the company of whose papers it is, where the workspace has several. */
export const readLook = async (sql: Sql, workspaceId: string, entityId: string | null = null): Promise<Found> =>
  (await sql.query<Found>(read, [workspaceId, entityId]))[0]!

/**
 * An address for a day of the picture behind a page. Settings are written by people: only pictures that were stored for such pages
 * are opened to everybody.
 */
export async function backgroundAddress(
  call: FunctionCall,
  workspaceId: string,
  path: string | null | undefined,
): Promise<string | null> {
  const isBackground =
    path?.startsWith(`${workspaceId}/signing-bg-`) || path?.startsWith(`${workspaceId}/signlink-branding/`)
  if (!path || !isBackground || path.includes('..')) return null
  return (await publicLinks({ ...call, caller: service }, 'agreement-files', [path], 24 * 3600))[path] ?? null
}
