import { callLink } from '~/shared/ui/contactLinks'
import { comma } from '~/packages/core/languages/comma'
import { Bike, MapPin, Phone, ShoppingBag } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import type { OpenOrder } from './ordersData'

/** Who ordered from their phone, how they are reached, and where the order goes. Nothing for orders of the counter. */
export function GuestContact({ order }: { order: OpenOrder }) {
  const { t } = useTranslation('ordering')
  const { order_type, customer_name, customer_phone, delivery_address, delivery_postcode, table } = order
  if (!order_type) return null
  const [Icon, place] = {
    table: [MapPin, table?.name ?? t('type.table', 'At the table')] as const,
    collection: [ShoppingBag, t('type.collection', 'Collection')] as const,
    delivery: [Bike, [delivery_address, delivery_postcode].filter(Boolean).join(comma())] as const,
  }[order_type as 'table' | 'collection' | 'delivery']
  return (
    <div className="mt-2 grid gap-1 text-sm">
      <p className="font-medium wrap-anywhere">{customer_name}</p>
      <p className="flex items-start gap-2 wrap-anywhere">
        <Icon size={16} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
        {place}
      </p>
      {customer_phone && (
        <a href={callLink(customer_phone)} className="flex items-center gap-2 text-primary-text hover:underline">
          <Phone size={16} aria-hidden />
          <bdi>{formatPhoneForDisplay(customer_phone)}</bdi>
        </a>
      )}
    </div>
  )
}
