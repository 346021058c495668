import type { PrintProvider } from '~/packages/core/storefront/shop'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

const settingsOf = ({ id }: Pick<PrintProvider, 'id'>) => id.toUpperCase().replaceAll('-', '_')

/** Where a printer takes orders, with the platform's key; nothing without one. */
export function connectionOf(provider: Pick<PrintProvider, 'id'>): { url: string; key: string } | undefined {
  const name = settingsOf(provider)
  const [url, key] = [process.env[`${name}_ADDRESS`], process.env[`${name}_KEY`]]
  return url && key ? { url, key } : undefined
}

/** Whether a shop hands its print orders over to the printer itself. */
export const isHandedOver = (fulfillment: Json): boolean => jsonObject(fulfillment).type === 'provider'
