import * as v from 'valibot'
import { linksInDesign } from '~/backend/functions/create/projects/designFiles'
import { inCompanyWords } from '~/backend/functions/create/templates/inCompanyWords'
import { templateContent } from '~/backend/functions/create/templates/templateContent'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { linkFields, perMinute } from '~/backend/server/links/openLink'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import type { OpenedTemplate, ShopPage } from '~/packages/core/storefront/shop'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import { rulesOfDesign } from '~/packages/core/templates/rules/storedDesign'
import type { Json } from '~/packages/db/database.types'
import { openShop, type OpenedShop } from './shops/openShop'
import { readShop } from './shops/readShop'

const tries = perMinute(240)
const id = v.pipe(v.string(), v.uuid())
const body = v.variant('action', [
  v.object({ ...linkFields, action: v.literal('view') }),
  v.object({ ...linkFields, action: v.literal('template'), id }),
  v.object({ ...linkFields, action: v.literal('document'), id }),
])

const template = `
  select d.workspace_id, d.pages, d.project_data, o.is_editable from sales_portal_template_products o join design_templates d on d.id = o.template_id
  where o.id = $1 and o.portal_id = $2 and d.pages is not null and d.status is distinct from 'draft' and d.status is distinct from 'binned'`

const defaultColors = 'select colors from brand_kits where workspace_id = $1 and is_default'
const ownFonts = 'select internal.fonts_for_visitors($1) as fonts'

type Stored = { workspace_id: string; pages: Json; project_data: Json; is_editable: boolean }

/** The pages of a template that the shop offers, with what customers fill in. */
async function openTemplate(call: FunctionCall, shop: OpenedShop, offer: string): Promise<OpenedTemplate> {
  const { stored, colors, fonts } = await call.asService(async (sql) => ({
    stored: (await sql.query<Stored>(template, [offer, shop.id]))[0],
    colors: (await sql.query<{ colors: Json }>(defaultColors, [shop.workspace_id]))[0]?.colors ?? [],
    fonts: (await sql.query<Pick<OpenedTemplate, 'fonts'>>(ownFonts, [shop.workspace_id]))[0]?.fonts ?? [],
  }))
  if (!stored) throw new FunctionProblem(404, 'This template is no longer offered')
  const { workspace_id, project_data, is_editable } = stored
  const isOfOthers = workspace_id !== shop.workspace_id
  const pages = await inCompanyWords(call, shop.workspace_id, { pages: stored.pages, isOfOthers })
  const content = JSON.stringify({ pages, designMetadata: project_data })
  const read = v.safeParse(templateContent, { pages })
  const rules = rulesOfDesign(JSON.parse(content))
  return {
    pages,
    isReady: isOfOthers,
    metadata: project_data,
    urls: await linksInDesign(call, { workspace_id, content }, 4 * 3600),
    placeholders: { pages: is_editable && read.success ? placeholdersOf(read.output.pages, false, rules) : [] },
    colors,
    fonts,
  }
}

/* An uploaded file counts only where it was stored for this shop: anybody can write the key of another one. */
const file = `
  select d.name, case when a.id is null then case when d.file_url like d.workspace_id || '/shops/' || d.portal_id || '/%' then d.file_url end
    when internal.is_file_public(a.id) then internal.stored_key(a.id) end as key
  from sales_portal_documents d left join assets a on a.id = d.asset_id where d.id = $1 and d.portal_id = $2 and d.is_public`

async function openDocument(call: FunctionCall, shop: OpenedShop, document: string) {
  const [found] = await call.asService((sql) =>
    sql.query<{ name: string; key: string | null }>(file, [document, shop.id]),
  )
  const key = found?.key
  const url = key && (await publicLinks({ ...call, caller: service }, 'assets', [key], 300))[key]
  if (!url) throw new FunctionProblem(404, 'This file no longer exists')
  // Programs know a file by its ending, whatever people call it.
  const ending = /\.\w{1,8}$/.exec(key)?.[0].toLowerCase() ?? ''
  return { url, name: found.name.toLowerCase().endsWith(ending) ? found.name : found.name + ending }
}

/** A shop for its customers: what it sells, or one of its templates or documents. Nothing leaves before the shop is open to them. */
export default edgeFunction(async (call): Promise<ShopPage | OpenedTemplate | { url: string; name: string }> => {
  const sent = await readBody(call.request, body)
  const shop = await openShop(call, sent, tries)
  if (sent.action === 'template') return openTemplate(call, shop, sent.id)
  if (sent.action === 'document') return openDocument(call, shop, sent.id)
  return readShop(call, shop)
})
