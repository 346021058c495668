import { LayoutDashboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/dashboard', screen: () => import('./OverviewScreen').then((file) => file.OverviewScreen) },
    {
      path: '/ops/go/:destination',
      screen: () => import('./OpsDestinationRedirect').then((file) => file.OpsDestinationRedirect),
    },
  ],
  navigation: [
    {
      section: 'operations',
      order: 5,
      href: '/ops/dashboard',
      isBasic: true,
      icon: LayoutDashboard,
      label: text('nav:overview', 'Overview'),
      keywords: text('places:overview', 'company dashboard figures'),
    },
  ],
  parts: [
    {
      place: 'listener',
      order: 110,
      part: () => import('./SessionExpiryWarning').then((file) => file.SessionExpiryWarning),
    },
  ],
  live: [
    { table: 'bills', lists: ['ops-overview'] },
    { table: 'bank_transactions', lists: ['ops-overview'] },
    { table: 'invoices', lists: ['ops-overview'] },
    { table: 'employees', lists: ['ops-overview'] },
    { table: 'inkvalor_envelopes', lists: ['ops-overview'] },
  ],
})
