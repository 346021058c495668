import { ChartColumn } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/finance/reports', screen: () => import('./ReportsStart').then((file) => file.ReportsStart) },
    {
      path: '/finance/reports/trial-balance',
      screen: () => import('./TrialBalanceScreen').then((file) => file.TrialBalanceScreen),
    },
    {
      path: '/finance/reports/sales-tax',
      screen: () => import('./SalesTaxScreen').then((file) => file.SalesTaxScreen),
    },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 110,
      href: '/finance/reports',
      icon: ChartColumn,
      label: text('nav:reports', 'Reports'),
      permission: 'finance',
    },
  ],
})
