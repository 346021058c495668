import type { Sql } from '~/backend/server/database/database'
import { printReadinessKey } from '~/packages/core/platformKeys'
import { countryCode } from '~/packages/core/countries'
import type { PrintProvider } from '~/packages/core/storefront/shop'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { printServices, type PrintService } from './printServices'

type Connection = { service: PrintService; access: { key: string; shop: string } }

/** How a printer takes orders, with the platform's key; nothing without one. */
export function connectionOf({ id }: Pick<PrintProvider, 'id'>): Connection | undefined {
  const service = printServices[id]
  const key = service && process.env[service.settings.key]
  const shop = (service?.settings.shop && process.env[service.settings.shop]) ?? ''
  return key && (shop || !service.settings.shop) ? { service, access: { key, shop } } : undefined
}

/** Printers want the state in an address there, which shops don't ask for. */
const withStates = ['US', 'CA', 'AU']

/** Whether a printer can be given an order, or a person has to. */
export function canOrder(
  provider: PrintProvider,
  { product, country, phone, pictures }: { product: string; country: string; phone?: string; pictures: number },
): boolean {
  const code = countryCode(country)
  const connection = connectionOf(provider)
  if (!connection || !product || !code || withStates.includes(code)) return false
  if (connection.service.needsPhone && !phone) return false
  return !provider.takesPictures || (pictures > 0 && /^\d+\/\d+\/\d+$/.test(product))
}

/** Whether operators let a printer take orders by itself. Switched off, new ones go by mail. */
export async function takesOrders(sql: Sql, { id }: Pick<PrintProvider, 'id'>): Promise<boolean> {
  const off = `select from platform_credentials where credential_key = $1 and credential_value = 'false'`
  return (await sql.query(off, [printReadinessKey(id)])).length === 0
}

/** Whether a shop hands its print orders over to the printer itself. */
export const isHandedOver = (fulfillment: Json): boolean => jsonObject(fulfillment).type === 'provider'
