import { ChartColumn } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/brand/insights', screen: () => import('./InsightsScreen').then((file) => file.InsightsScreen) },
    { path: '/brand/insights/templates', screen: () => import('./InsightsScreen').then((file) => file.InsightsScreen) },
    { path: '/brand/insights/people', screen: () => import('./InsightsScreen').then((file) => file.InsightsScreen) },
    { path: '/brand/insights/files', screen: () => import('./InsightsScreen').then((file) => file.InsightsScreen) },
  ],
  navigation: [
    {
      section: 'brand',
      group: text('nav:share', 'Share'),
      order: 70,
      href: '/brand/insights',
      activePrefixes: ['/brand/insights'],
      icon: ChartColumn,
      label: text('nav:insights', 'Insights'),
      keywords: text('places:insights', 'savings return templates used statistics report analytics'),
      appId: 'brand-insights',
      permission: 'assets',
    },
  ],
})
