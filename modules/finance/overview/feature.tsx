import { Wallet } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/ops/finance', screen: () => import('./FinanceScreen').then((file) => file.FinanceScreen) }],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 85,
      href: '/ops/finance',
      isBasic: true,
      activePrefixes: ['/finance/planning'],
      icon: Wallet,
      label: text('nav:finance', 'Finance'),
      keywords: text('places:finance', 'accounting bookkeeping budget cash flow forecast money'),
      description: text('nav:financeHint', 'How the company is doing, and what lies ahead'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
})
