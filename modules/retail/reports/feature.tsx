import { ChartColumn } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/reports', screen: () => import('./ReportsScreen').then((file) => file.ReportsScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 140,
      href: '/retail/reports',
      icon: ChartColumn,
      label: text('nav:shopReports', 'Reports'),
      keywords: text('places:shopReports', 'shop turnover sales by day best sellers'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
