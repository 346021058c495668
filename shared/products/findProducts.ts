import { backendClient } from '~/packages/db/backendClient'
import { buildSearchFilter } from '~/shared/records/searchFilter'

/** Up to so many products that are for sale, by name or number; without a text the first by name. */
export async function findProducts(workspaceId: string, text: string, signal: AbortSignal, most = 8) {
  let found = backendClient
    .from('products')
    .select('id, name, description, sku, price, currency, tax_rate, tax_inclusive, unit, image_url')
    .eq('workspace_id', workspaceId)
    .not('is_active', 'is', false)
  const words = buildSearchFilter(text, { columns: ['name', 'sku', 'barcode'] })
  if (words) found = found.or(words)
  return (await found.order('name').order('id').limit(most).abortSignal(signal).throwOnError()).data
}

/** A product as a line of a document needs it. */
export type PickedProduct = Awaited<ReturnType<typeof findProducts>>[number]
