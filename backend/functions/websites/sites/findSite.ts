import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isNameless, isOtherHost } from '~/backend/server/sites/siteHost'
import { readCart, type CartLine } from '~/packages/core/storefront/cart'
import type { Json } from '~/packages/db/database.types'
import { shopWords, type ShopWords } from '~/packages/core/storefront/shopWords'
import { languageOfVisitor } from './languageOfVisitor'

export type Site = {
  id: string
  workspace_id: string
  name: string
  publication: string | null
  published_slugs: string[] | null
  storefront_id: string | null
  has_chat: boolean
  /** In which its pages are written. */
  own_language: string
  /** In which its shop, forms and buttons speak to whoever opens it. */
  language: string
  /** What its company says of itself. */
  company: Json
  /** Whether it also stands before the domain that the platform has for sites. */
  has_host?: boolean
}

/** A page that somebody opens, or a form that they send. */
export type SiteVisit = {
  site: Site
  /** Without a slash at its beginning or end. */
  path: string
  /** What stands before each path of the site: nothing at a host of its own. */
  base: string
  origin: string
  isOurHost: boolean
  /** Its own host, where it is opened at our address though it has one. */
  host?: string
  query: URLSearchParams
  cart: CartLine[]
  say: ShopWords
}

/** A site whose project lies in the bin is offline, as is that of a deleted or suspended workspace. It comes back with them. */
const columns = `w.id, w.workspace_id, w.name, w.publication,
  case when not exists (select from workspace_website_projects p where p.id = w.canvas_design_id and p.trashed_at is not null)
    and exists (select from workspaces where id = w.workspace_id and deleted_at is null and is_suspended is not true)
    then w.published_slugs end as published_slugs,
  w.storefront_id, w.has_chat and internal.has_open_chat(w.workspace_id) as has_chat,
  coalesce(w.settings ->> 'language', 'en') as own_language,
  (select settings -> 'company_details' from workspaces where id = w.workspace_id) as company`

function pathOf(url: URL): string {
  try {
    return decodeURIComponent(url.pathname)
  } catch {
    return '/'
  }
}

/** The site and its page that an address means; undefined where there is no such site. */
export async function findSite({ request, backend, asService }: FunctionCall): Promise<SiteVisit | undefined> {
  const url = new URL(request.url)
  const isOurHost = !isOtherHost(url, backend.address)
  const [, name = '', rest = ''] = /^\/sites\/([^/]+)(?:\/(.*))?$/s.exec(pathOf(url)) ?? []
  const isNamed = isOurHost || name !== ''
  const platform = process.env.VITE_PLATFORM_DOMAIN || null
  const named = name.toLowerCase()
  const host = `${named}.${platform}`
  const [site] = await asService((sql) =>
    isNamed
      ? sql.query<Omit<Site, 'language'>>(
          `select ${columns}, internal.site_at($2, $3) = w.id as has_host from websites w where w.subdomain = $1`,
          [named, host, platform],
        )
      : sql.query<Omit<Site, 'language'>>(`select ${columns} from websites w where w.id = internal.site_at($1, $2)`, [
          url.hostname,
          platform,
        ]),
  )
  if (!site) return undefined
  await backend.workOn?.(`website ${site.id}`)
  const path = (isNamed ? rest : pathOf(url)).replace(/^\/+|(?<!\/)\/+$/g, '')
  const language = languageOfVisitor(site.own_language, request.headers.get('accept-language'))
  return {
    site: { ...site, language },
    path,
    base: isNamed ? `/sites/${name}` : '',
    // Where people open it, whatever stands in front of this server.
    origin: isOurHost ? new URL(backend.address).origin : `https://${url.host}`,
    isOurHost,
    host: isOurHost && site.has_host && !isNameless(new URL(backend.address).hostname) ? host : undefined,
    query: url.searchParams,
    cart: site.storefront_id ? readCart(url.searchParams.get('cart')) : [],
    say: shopWords(language),
  }
}
