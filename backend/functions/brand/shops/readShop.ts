import { readSigns } from '~/backend/functions/brand/portals/readSigns'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { allowedProviders } from '~/packages/core/storefront/printProviders'
import type { ShopDocument, ShopPage, ShopProduct, ShopTemplate } from '~/packages/core/storefront/shop'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { OpenedShop } from './openShop'
import { addressParts, readAddress } from '~/packages/core/people/addressLines'
import { countryOfShop } from './tellOfOrder'

type Head = Pick<ShopPage['portal'], 'id' | 'name' | 'description' | 'currency' | 'country' | 'taxes'> & {
  branding: Json
  welcome_content: Json
  settings: Json
  status: string
}

const products = `
  select product_id as id, id as portal_product_id, name, description, sku, price::float8, unit_price::float8, tax_rate::float8, tax_inclusive,
    steps, category, is_featured, image_url, gallery_urls, choices, facts
  from internal.products_of_shop($1, $2)`

const templates = `
  select o.id, coalesce(o.custom_name, d.title_en, d.name) as name, o.custom_description as description,
    coalesce(d.thumbnail_url, o.template_thumbnail_url) as picture, o.fixed_price::float8 as price, o.currency, o.is_editable, o.is_featured,
    o.allowed_providers, o.default_provider, coalesce(usual.rate, 0)::float8 as tax_rate
  from sales_portal_template_products o join design_templates d on d.id = o.template_id
    cross join (select internal.usual_tax(workspace_id) as rate from sales_portals where id = $1 offset 0) usual
  where o.portal_id = $1 and d.pages is not null and d.status is distinct from 'draft' and d.status is distinct from 'binned'
  order by o.is_featured desc, o.display_order, o.id`

const documents = `
  select d.id, d.name, d.description, d.category, coalesce(d.file_type, a.metadata ->> 'mimeType') as file_type, d.cover_image_url as picture
  from sales_portal_documents d left join assets a on a.id = d.asset_id
  where d.portal_id = $1 and d.is_public and (a.id is null or internal.is_file_public(a.id)) order by d.display_order, d.id`

const invited = `
  select c.full_name as name, c.address as own_address, f.name as company, f.address, f.headquarters,
    coalesce(c.email, f.email, '') as email
  from (select) one left join hub_contacts c on c.id = $1 left join hub_companies f on f.id = $2`

type Invited = {
  name: string | null
  company: string | null
  email: string
  own_address: Json
  address: Json
  headquarters: string | null
}

/** Goods go to the company, or where it has no address to the person. */
function customerOf({ name, company, email, own_address, address, headquarters }: Invited): ShopPage['customer'] {
  const known = [address, headquarters && readAddress(headquarters), own_address].map((one) => addressParts(one ?? {}))
  const { streets, code, city, state, country } =
    known.find(({ streets: [street], city: town }) => street || town) ?? known[0]!
  return {
    name: name ?? '',
    email,
    company: company ?? '',
    address_line_1: streets[0] ?? '',
    address_line_2: streets[1] ?? '',
    postal_code: code,
    city,
    state,
    country,
  }
}

type Offer = Omit<ShopTemplate, 'providers'> & { allowed_providers: string[]; default_provider: string | null }

/** The usual printer comes first. */
const offered = ({ allowed_providers, default_provider, ...template }: Offer): ShopTemplate => ({
  ...template,
  providers: allowedProviders(allowed_providers).toSorted(
    (one, other) => Number(other.id === default_provider) - Number(one.id === default_provider),
  ),
})

/** All that visitors see of a shop, as it stands now. */
export async function readShop(call: FunctionCall, { id, workspace_id, customer }: OpenedShop): Promise<ShopPage> {
  const found = await call.asService(async (sql) => {
    const [head] = await sql.query<Head>(
      `select id, name, description, currency, branding, welcome_content, settings, status, ${countryOfShop} as country,
         internal.named_taxes(workspace_id, null, $2, $3) as taxes
       from sales_portals s where id = $1`,
      [id, customer?.company_id ?? null, customer?.contact_id ?? null],
    )
    const categories = await sql.query<{ name: string }>(
      'select name from sales_portal_categories where portal_id = $1 order by display_order, id',
      [id],
    )
    return {
      head,
      categories: categories.map(({ name }) => name),
      products: await sql.query<ShopProduct>(products, [id, customer?.company_id ?? null]),
      templates: await sql.query<Offer>(templates, [id]),
      documents: await sql.query<ShopDocument>(documents, [id]),
      customer: customer && (await sql.query<Invited>(invited, [customer.contact_id, customer.company_id]))[0],
    }
  })
  const { head } = found
  if (!head) throw new FunctionProblem(404, 'This link no longer works')
  const { branding, welcome_content, settings, status, ...portal } = head
  const [looks, welcome, others] = [jsonObject(branding), jsonObject(welcome_content), jsonObject(settings)]
  return {
    portal: {
      ...portal,
      logo_url: jsonText(looks.logo_url) || null,
      logo_url_dark: jsonText(looks.logo_url_dark) || null,
      welcome: { text: jsonText(welcome.text), videoUrl: jsonText(welcome.video_url) },
      asksForShipping: others.asks_for_shipping !== false,
      isPreview: status !== 'active',
    },
    workspace: await readSigns(call, workspace_id),
    categories: found.categories,
    products: found.products,
    templates: found.templates.map(offered),
    documents: found.documents,
    customer: found.customer && customerOf(found.customer),
  }
}
