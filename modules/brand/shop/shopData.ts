import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { recordQuery } from '~/shared/records/recordQuery'

export const salesPortalQuery = (workspaceId: string, id: string) =>
  recordQuery('sales-portal', workspaceId, id, () => backendClient.from('sales_portals').select('*'))

const product =
  'product:products(id, name, description, price, currency, sku, image_url, gallery_urls, category, is_active, tax_rate, tax_inclusive, metadata)'

const productsAt = (portalId: string, first: number) =>
  backendClient
    .from('sales_portal_products')
    .select(`id, portal_id, custom_name, custom_price, category_override, is_featured, display_order, ${product}`)
    .eq('portal_id', portalId)
    .order('display_order')
    .order('id')
    .range(first, first + atOnce - 1)

/** So many rows the backend answers at most. */
const atOnce = 1000

/** What a shop sells, in its order. */
export const portalProductsQuery = (portalId: string) =>
  queryOptions({
    queryKey: ['sales-portal-products', portalId],
    queryFn: async ({ signal }) => {
      const all = (await productsAt(portalId, 0).abortSignal(signal).throwOnError()).data
      while (all.length > 0 && all.length % atOnce === 0) {
        // oxlint-disable-next-line no-await-in-loop -- whether there are more shows with the last ones
        const { data } = await productsAt(portalId, all.length).abortSignal(signal).throwOnError()
        if (data.length === 0) break
        all.push(...data)
      }
      return all
    },
  })
export type PortalProduct = AnswerOf<typeof portalProductsQuery>[number]

export const portalCategoriesQuery = (portalId: string) =>
  backendQuery(['sales-portal-categories', portalId], () =>
    backendClient
      .from('sales_portal_categories')
      .select('id, name, display_order')
      .eq('portal_id', portalId)
      .order('display_order')
      .order('id'),
  )
export type PortalCategory = AnswerOf<typeof portalCategoriesQuery>[number]

export const templateProductsQuery = (portalId: string) =>
  backendQuery(['sales-portal-templates', portalId], () =>
    backendClient
      .from('sales_portal_template_products')
      .select('*, template:design_templates(name, title_en, thumbnail_url)')
      .eq('portal_id', portalId)
      .order('display_order')
      .order('id'),
  )
export type TemplateProduct = AnswerOf<typeof templateProductsQuery>[number]

export const portalDocumentsQuery = (portalId: string) =>
  backendQuery(['sales-portal-documents', portalId], () =>
    backendClient.from('sales_portal_documents').select().eq('portal_id', portalId).order('display_order').order('id'),
  )
export type PortalDocument = AnswerOf<typeof portalDocumentsQuery>[number]

export const shopStatisticsQuery = (portalId: string) =>
  backendQuery(['sales-portal-statistics', portalId], () =>
    backendClient.rpc('sales_portal_statistics', { p_portal_id: portalId }, { get: true }),
  )

export const printOrdersQuery = (portalId: string) =>
  backendQuery(['print-orders', portalId], () =>
    backendClient
      .from('print_orders')
      .select('id, status, customer_json, totals_json, fulfilment_error, print_file_url, created_at')
      .eq('sales_portal_id', portalId)
      .order('created_at', { ascending: false })
      .limit(50),
  )
export type PrintOrder = AnswerOf<typeof printOrdersQuery>[number]

const lists = [
  'sales-portal',
  'sales-portals',
  'sales-portal-products',
  'sales-portal-categories',
  'sales-portal-templates',
  'sales-portal-documents',
]

/** Whoever sells, or looks after portals, may change a shop. */
export function useShopRights() {
  const { canAccess } = useModuleAccess()
  const canSell = canAccess('sales', 'contribute')
  return { canSell, canEdit: canSell || canAccess('assets', 'contribute') }
}

/** Does something to a shop, and shows what came of it. */
export function useShopChange<Wish = void>(change: (wish: Wish) => Promise<unknown>, failureTitle: string) {
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: change,
    onSettled: () => Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
    meta: { failureTitle },
  })
}

type Ordered =
  | 'sales_portal_products'
  | 'sales_portal_categories'
  | 'sales_portal_template_products'
  | 'sales_portal_documents'

export async function orderRows(p_table: Ordered, p_ids: string[]): Promise<void> {
  await backendClient.rpc('order_shop_rows', { p_table, p_ids }).throwOnError()
}

/** After all that are there, beginning with 1. */
export const nextOrder = (rows: { display_order: number }[]): number =>
  Math.max(0, ...rows.map(({ display_order }) => display_order)) + 1
