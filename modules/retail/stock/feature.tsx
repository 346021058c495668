/*
 * Registers the two stock routes, the entry in the retail navigation and the help articles;
 * screens and articles are imported on demand, so their code is loaded when it is first needed.
 */
import { Boxes } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/retail/stock', screen: () => import('./StockScreen').then((file) => file.StockScreen) },
    { path: '/retail/stock/orders', screen: () => import('./OrdersScreen').then((file) => file.OrdersScreen) },
  ],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 105,
      href: '/retail/stock',
      icon: Boxes,
      label: text('nav:stock', 'Stock'),
      keywords: text('places:stock', 'shop inventory deliveries suppliers reorder'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
