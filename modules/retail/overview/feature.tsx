import { LayoutDashboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail', screen: () => import('./OverviewScreen').then((file) => file.OverviewScreen) }],
  navigation: [
    {
      section: 'retail',
      order: 5,
      href: '/retail',
      icon: LayoutDashboard,
      label: text('nav:shopOverview', 'Overview'),
      keywords: text('places:shopOverview', 'shop store restaurant cafe sales today'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
