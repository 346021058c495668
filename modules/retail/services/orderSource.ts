import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

/** Platforms that bring food to people's homes. Their orders say by which one they came. */
const deliveryPlatforms = new Set(['delivery', 'delivery_app', 'courier', 'food_delivery'])

export type OrderSourceBadge = { label: Text | string; color: Tone }

const known: Record<string, OrderSourceBadge> = {
  pos: { label: text('retail:source.pos', 'POS'), color: 'neutral' },
  qr: { label: text('retail:source.qr', 'QR'), color: 'blue' },
  online: { label: text('retail:source.online', 'Online'), color: 'purple' },
}
const sameAs: Record<string, string> = { terminal: 'pos', table: 'qr', storefront: 'online' }

/** Where an order came from; undefined where nobody needs to know. */
export function orderSourceBadge(source: string | null | undefined): OrderSourceBadge | undefined {
  const name = source?.toLowerCase() ?? ''
  if (deliveryPlatforms.has(name)) return { label: name.replaceAll('_', ' ').toUpperCase(), color: 'orange' }
  const key = sameAs[name] ?? name
  return Object.hasOwn(known, key) ? known[key] : undefined
}
