import { service, type Database } from '~/backend/server/database/database'
import type { LinkCard } from '~/backend/server/hosting/linkCard'
import { misses } from './misses'

/** Pages that open by a name, too, with the kind of their links. */
const named: Record<string, string | undefined> = {
  '/meet/': 'booking',
  '/form/': 'form',
  '/p/agreement/': 'agreement',
  '/p/card/': 'card',
  '/p/e/': 'event',
  '/p/portal/': 'portal',
  '/brand/portals/shop/': 'shop',
}

const kindOf = 'select internal.kind_of_link($1) as kind'
const logo = `coalesce(nullif(w.brand_logo_url, ''), w.logo_url)`

/** Another company than the first one sends papers in its own name. */
const byLink = `
  select signs ->> 'name' as name, coalesce(nullif(signs ->> 'brand_logo_url', ''), signs ->> 'logo_url') as logo
  from internal.find_link($1, $2) l join workspaces w on w.id = l.workspace_id
  cross join lateral internal.seller_signs(w, (select entity_id from invoices where id = l.id
    union all select entity_id from credit_notes where id = l.id union all select entity_id from hub_proposals where id = l.id)) signs`

const ofVenue = `
  select v.name, coalesce(nullif(s.settings ->> 'logo_url', ''), nullif(signs ->> 'brand_logo_url', ''), signs ->> 'logo_url') as logo
  from epos_venues v join epos_store_settings s on s.venue_id = v.id and s.is_open join workspaces w on w.id = v.workspace_id
  cross join lateral internal.seller_signs(w, (select entity_id from business_locations where id = v.location_id)) signs
  where v.slug = $1 and w.deleted_at is null and w.is_suspended is not true`

const ofCareers = `
  select coalesce(nullif(page ->> 'company_name', ''), w.name) as name, coalesce(nullif(page ->> 'logo_url', ''), ${logo}) as logo
  from workspaces w cross join lateral (select settings -> 'careers_page' as page) own
  where slug = $1 and page ->> 'is_open' = 'true' and deleted_at is null and is_suspended is not true`

type Company = { name: string; logo: string | null }

/** Whose page a link leads to. What stands there is for those who open it. */
export async function cardOf(address: string, from: string, database: Database): Promise<LinkCard | undefined> {
  const { pathname, origin } = new URL(address)
  const [, page = '', token = ''] =
    /^(\/(?:p\/\w+|meet|form|order|book|queue|brand\/portals\/shop)\/)([\w-]{1,200})(?:\/|$)/.exec(pathname) ?? []
  if (!token || !misses.take(from)) return undefined
  const company = await database.transaction(service, async (sql) => {
    const find = async (query: string, ...values: string[]) => (await sql.query<Company>(query, values))[0]
    if (/^\/(?:order|book|queue)\//.test(page)) return find(ofVenue, token)
    if (page === '/p/jobs/') return find(ofCareers, token)
    const [secret] = await sql.query<{ kind: string | null }>(kindOf, [token])
    const kind = secret?.kind ?? named[page]
    return kind ? find(byLink, kind, token) : undefined
  })
  if (!company) return undefined
  misses.giveBack(from)
  const { name, logo: picture } = company
  if (!picture || picture.startsWith('data:')) return { name }
  return { name, picture: new URL(picture, origin).href }
}
