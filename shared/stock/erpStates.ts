import {
  Ban,
  CircleCheck,
  Clock,
  ClipboardList,
  Hammer,
  Lock,
  PackageCheck,
  PackageOpen,
  PencilLine,
  Play,
  Receipt,
  Send,
  Truck,
} from 'lucide-react'
import { text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'

export type SalesStatus = 'draft' | 'confirmed' | 'in_fulfillment' | 'shipped' | 'closed' | 'cancelled'
export type PurchaseStatus = 'draft' | 'sent' | 'partially_received' | 'received' | 'billed' | 'closed' | 'cancelled'
export type WorkStatus = 'planned' | 'released' | 'in_progress' | 'completed' | 'cancelled'

export const salesStates: States<SalesStatus> = {
  draft: { label: text('erp:salesOrders.status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  confirmed: { label: text('erp:salesOrders.status.confirmed', 'Confirmed'), icon: CircleCheck, tone: 'blue' },
  in_fulfillment: {
    label: text('erp:salesOrders.status.in_fulfillment', 'In fulfillment'),
    icon: PackageOpen,
    tone: 'amber',
  },
  shipped: { label: text('erp:salesOrders.status.shipped', 'Shipped'), icon: Truck, tone: 'green' },
  closed: { label: text('erp:salesOrders.status.closed', 'Closed'), icon: Lock, tone: 'neutral' },
  cancelled: { label: text('erp:salesOrders.status.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
}
export const purchaseStates: States<PurchaseStatus> = {
  draft: { label: text('erp:purchaseOrders.status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  sent: { label: text('erp:purchaseOrders.status.sent', 'Sent'), icon: Send, tone: 'blue' },
  partially_received: {
    label: text('erp:purchaseOrders.status.partially_received', 'Partly received'),
    icon: PackageOpen,
    tone: 'amber',
  },
  received: { label: text('erp:purchaseOrders.status.received', 'Received'), icon: PackageCheck, tone: 'green' },
  billed: { label: text('erp:purchaseOrders.status.billed', 'Billed'), icon: Receipt, tone: 'teal' },
  closed: { label: text('erp:purchaseOrders.status.closed', 'Closed'), icon: Lock, tone: 'neutral' },
  cancelled: { label: text('erp:purchaseOrders.status.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
}
export const workStates: States<WorkStatus> = {
  planned: { label: text('erp:workOrders.status.planned', 'Planned'), icon: ClipboardList, tone: 'neutral' },
  released: { label: text('erp:workOrders.status.released', 'Released'), icon: Play, tone: 'blue' },
  in_progress: { label: text('erp:workOrders.status.in_progress', 'In progress'), icon: Hammer, tone: 'amber' },
  completed: { label: text('erp:workOrders.status.completed', 'Completed'), icon: CircleCheck, tone: 'green' },
  cancelled: { label: text('erp:workOrders.status.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
}

export const salesOrderAddress = (id: string) => `/erp/sales-orders/${id}`

export type OrderedOffer = { offer_id: string | null; offer_kind: string | null }

/** The page of the offer from which an order came. */
export const offerAddress = ({ offer_id, offer_kind }: OrderedOffer): string | undefined =>
  offer_id ? `/customers/${offer_kind === 'quote' ? 'quotes' : 'proposals'}/${offer_id}` : undefined

type SellerStatus = 'pending' | 'processing' | 'shipped' | 'fulfilled' | 'cancelled'

/** How those who sell read the same orders. */
export const sellerStates: States<SellerStatus> = {
  pending: { label: text('erp:orders.pending', 'Pending'), icon: Clock, tone: 'amber' },
  processing: { label: text('erp:orders.processing', 'Processing'), icon: PackageOpen, tone: 'blue' },
  shipped: { label: text('erp:orders.shipped', 'Shipped'), icon: Truck, tone: 'purple' },
  fulfilled: { label: text('erp:orders.fulfilled', 'Fulfilled'), icon: CircleCheck, tone: 'green' },
  cancelled: { label: text('erp:orders.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
}
export const storedStates: Record<SellerStatus, SalesStatus[]> = {
  pending: ['draft'],
  processing: ['confirmed', 'in_fulfillment'],
  shipped: ['shipped'],
  fulfilled: ['closed'],
  cancelled: ['cancelled'],
}
export const sellerStatus = (status: string | undefined): SellerStatus | undefined =>
  (Object.keys(storedStates) as SellerStatus[]).find((name) => storedStates[name].some((stored) => stored === status))

/** The same by what is stored. */
export const storedSellerStates: Partial<States<string>> = Object.fromEntries(
  (Object.keys(storedStates) as SellerStatus[]).flatMap((name) =>
    storedStates[name].map((stored) => [stored, sellerStates[name]]),
  ),
)

/** Each step by itself, also those that sellers know as one. The others are called as in their badges. */
export const sellerSteps: States<SalesStatus> = {
  ...salesStates,
  draft: sellerStates.pending,
  closed: sellerStates.fulfilled,
}

export const allOrders = { label: text('erp:all', 'All'), icon: ClipboardList }

export type OrderKind = 'sales' | 'purchase'
export const orderStates: Record<OrderKind, Partial<States<string>>> = { sales: salesStates, purchase: purchaseStates }

/** Where a step leads by hand. Receipts, bills and shipments move orders by themselves, by the same rules in the database. */
export const nextSales: Record<SalesStatus, SalesStatus[]> = {
  draft: ['confirmed', 'cancelled'],
  confirmed: ['shipped', 'in_fulfillment', 'draft', 'cancelled'],
  in_fulfillment: ['shipped', 'closed', 'cancelled'],
  shipped: ['closed'],
  closed: [],
  cancelled: [],
}
export const nextPurchase: Record<PurchaseStatus, PurchaseStatus[]> = {
  draft: ['sent', 'cancelled'],
  sent: ['cancelled'],
  partially_received: ['closed'],
  received: ['closed'],
  billed: ['closed'],
  closed: [],
  cancelled: [],
}
