import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import type { TemplateProduct } from '~/modules/brand/shop/shopData'
import { readyWords } from '~/packages/core/templates/readyWords'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** What is written of a template that a shop offers. */
export type TemplateOffer = {
  templateId: string
  templateName: string
  templateThumbnail: string | null
  templateType: string
  isEditable: boolean
  allowAllProviders: boolean
  allowedProviders: string[]
  defaultProvider: string | null
  /** What it is called by each printer. */
  providerProducts: Record<string, string>
  customName: string
  customDescription: string
  fixedPrice: number | null
  currency: string
  isFeatured: boolean
  existingId?: string
}

/** Whether the rules in a template leave something to be filled in. What draws designs is loaded with the first one that is picked. */
async function isOpen(pages: Json, metadata: Json): Promise<boolean> {
  const [{ leavesOpen }, { contentOf, metadataOf }, { pagesOf }] = await Promise.all([
    import('~/modules/brand/services/templateFields/leavesOpen'),
    import('~/shared/drawing/stored/design'),
    import('~/shared/drawing/stored/pagesOf'),
  ])
  const pages_json = JSON.stringify({ pages, designMetadata: jsonObject(metadata) })
  const design = { id: '', name: '', workspace_id: '', updated_at: '', pages_json }
  return leavesOpen(pagesOf(design), metadataOf(contentOf(design)))
}

/** A new offer for a template. Where that is locked or restricted as a whole, nobody fills it in. */
export async function pickTemplateForProduct(
  templateId: string,
  { currency, fulfillment_config }: Pick<SalesPortal, 'currency' | 'fulfillment_config'>,
): Promise<TemplateOffer> {
  const { providers } = jsonObject(fulfillment_config)
  const ofShop = Array.isArray(providers) ? providers.map(jsonText).filter(Boolean) : []
  const { data } = await backendClient
    .from('design_templates')
    .select('name, title_en, scope, thumbnail_url, project_type, permissions, pages, project_data')
    .eq('id', templateId)
    .maybeSingle()
    .throwOnError()
  const { is_locked, restricted } = jsonObject(data?.permissions)
  const isLocked =
    is_locked === true || restricted === true || (data?.pages && !(await isOpen(data.pages, data.project_data)))
  const own = data?.title_en || data?.name || templateId
  // Customers, orders and papers call a ready template as the shop does.
  const templateName = data && data.scope !== 'tenant' ? (await readyWords())(own) : own
  return {
    templateId,
    templateName,
    templateThumbnail: data?.thumbnail_url ?? null,
    templateType: data?.project_type ?? 'design',
    isEditable: !isLocked,
    allowAllProviders: ofShop.length === 0,
    allowedProviders: ofShop,
    defaultProvider: null,
    providerProducts: {},
    customName: templateName === own ? '' : templateName,
    customDescription: '',
    fixedPrice: null,
    currency,
    isFeatured: false,
  }
}

export const editTemplateProduct = (row: TemplateProduct): TemplateOffer => ({
  templateId: row.template_id,
  templateName: row.template_name,
  templateThumbnail: row.template_thumbnail_url,
  templateType: row.template_type,
  isEditable: row.is_editable,
  allowAllProviders: row.allowed_providers.length === 0,
  allowedProviders: row.allowed_providers,
  defaultProvider: row.default_provider,
  providerProducts: Object.fromEntries(
    Object.entries(jsonObject(row.provider_products)).map(([id, product]) => [id, jsonText(product)]),
  ),
  customName: row.custom_name ?? '',
  customDescription: row.custom_description ?? '',
  fixedPrice: row.fixed_price,
  currency: row.currency || 'USD',
  isFeatured: row.is_featured,
  existingId: row.id,
})

export function templateColumns(offer: TemplateOffer) {
  const allowed_providers = offer.allowAllProviders ? [] : offer.allowedProviders
  const isAllowed = allowed_providers.length === 0 || allowed_providers.includes(offer.defaultProvider ?? '')
  return {
    template_id: offer.templateId,
    template_name: offer.templateName,
    template_thumbnail_url: offer.templateThumbnail,
    template_type: offer.templateType,
    is_editable: offer.isEditable,
    allowed_providers,
    default_provider: isAllowed ? offer.defaultProvider : null,
    provider_products: offer.providerProducts,
    custom_name: offer.customName.trim() || null,
    custom_description: offer.customDescription.trim() || null,
    fixed_price: offer.fixedPrice,
    currency: offer.currency,
    is_featured: offer.isFeatured,
  }
}
