import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { literal } from '~/shared/records/filters'

const picked = 'id, name, description, price, currency, tax_rate, unit'

/** Up to eight products of the catalogue that are sold; without a text the first by name. */
export async function findProducts(workspaceId: string, text: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('products')
    .select(picked)
    .eq('workspace_id', workspaceId)
    .not('is_active', 'is', false)
    .ilike('name', `%${literal(text.trim())}%`)
    .order('name')
    .limit(8)
    .abortSignal(signal)
    .throwOnError()
  return data
}

/** A product as a line of a document needs it. */
export type PickedProduct = Awaited<ReturnType<typeof findProducts>>[number]

type ProductFields = Omit<Database['public']['Tables']['products']['Insert'], 'id' | 'workspace_id'>

/** Adds a product to the catalogue. Repeated with the same id it is the same product. */
export async function createProduct(workspaceId: string, id: string, fields: ProductFields): Promise<PickedProduct> {
  const row = { ...fields, id, workspace_id: workspaceId }
  return (await backendClient.from('products').upsert(row).select(picked).single().throwOnError()).data
}
