import { Printer } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/create/print-orders',
      screen: () => import('./PrintOrdersScreen').then((file) => file.PrintOrdersScreen),
    },
    {
      path: '/customers/sales/print-orders',
      screen: () => import('./PrintOrdersScreen').then((file) => file.PrintOrdersScreen),
    },
  ],
  navigation: [
    {
      section: 'create',
      order: 80,
      href: '/create/print-orders',
      twin: ['/create/print-orders', '/customers/sales/print-orders'],
      icon: Printer,
      label: text('nav:printOrders', 'Print Orders'),
      keywords: text('places:printOrders', 'printer printed copies shop orders posters cards'),
      permission: 'create',
      permissionLevel: 'manage',
    },
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 98,
      href: '/customers/sales/print-orders',
      twin: ['/customers/sales/print-orders', '/create/print-orders'],
      icon: Printer,
      label: text('nav:printOrders', 'Print Orders'),
      permission: 'sales',
      permissionLevel: 'contribute',
    },
  ],
})
