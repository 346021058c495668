import { CreditCard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/customers/payment-links',
      screen: () => import('./PaymentLinksScreen').then((file) => file.PaymentLinksScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 100,
      href: '/customers/payment-links',
      icon: CreditCard,
      label: text('nav:paymentLinks', 'Payment Links'),
      keywords: text('places:paymentLinks', 'card payment pay online checkout'),
      appId: 'crm',
      permission: 'sales',
    },
  ],
  live: [{ table: 'payment_links', lists: ['payment-links'] }],
})
