import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { Promotion } from './promotions'

/** How a guest gets an order. */
export type OrderType = 'table' | 'collection' | 'delivery'

/** The look of a venue's pages and what guests may do there, as whoever manages the shop has set it. Nothing set means yes, but for deliveries. */
export type StoreSettings = {
  industry?: string
  store_type?: string
  template_id?: string
  primary_color?: string
  secondary_color?: string
  font_family?: string
  logo_url?: string
  cover_image_url?: string
  takes_table_orders?: boolean
  takes_collection?: boolean
  takes_delivery?: boolean
  takes_bookings?: boolean
  takes_queue?: boolean
  /** Where the setup goes on. */
  setup_step?: number
}

/** A venue as its guests see it. */
export type GuestVenue = {
  name: string
  slug: string
  currency: string
  /** By whose clock it opens, and its offers begin and end. */
  zone: string
  opening_hours: unknown
  /** Off while only its staff sees the page. */
  is_open: boolean
  settings: StoreSettings
  promotions: Promotion[]
  workspace: WorkspaceSigns & { name: string }
}

export type GuestDish = {
  id: string
  category_id: string | null
  name: string
  description: string | null
  price: number
  image_url: string | null
  allergens: string[]
  dietary_info: string[]
  is_new: boolean
  is_popular: boolean
  /** How many there are; null where nobody counts, 0 where it is sold out. */
  left: number | null
}

export type GuestMenu = GuestVenue & {
  /** The time of the server: phones may be wrong by minutes. */
  now: string
  stripe_connected: boolean
  /** The table whose code was scanned; null where there is none of that number. */
  table: { number: string; name: string } | null
  categories: { id: string; name: string }[]
  items: GuestDish[]
}

export type GuestOrderState = 'unpaid' | 'received' | 'preparing' | 'ready' | 'served' | 'cancelled' | 'refunded'

/** All that the address of an order tells, whoever opens it. */
export type TrackedOrder = {
  number: number | null
  state: GuestOrderState
  type: OrderType
  table: { number: string; name: string } | null
  items: { name: string; quantity: number }[]
  total: number
  currency: string
  /** Where it can still be paid. */
  payAt?: string
}

export type OrderAnswer =
  | { outcome: 'placed' | 'earlier'; key: string }
  | { outcome: 'pay'; key: string; payAt: string }
  /** Prices or offers are others by now. */
  | { outcome: 'changed' | 'closed' }
  /** So much waits to be paid that no more is taken. */
  | { outcome: 'unpaid' }
  | { outcome: 'missing'; items: { id: string; left: number }[] }
