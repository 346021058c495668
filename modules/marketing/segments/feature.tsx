import { ChartPie } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/marketing/segments', screen: () => import('./SegmentsScreen').then((file) => file.SegmentsScreen) },
    { path: '/marketing/segments/:id', screen: () => import('./SegmentScreen').then((file) => file.SegmentScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:grow', 'Grow'),
      order: 310,
      href: '/marketing/segments',
      icon: ChartPie,
      label: text('nav:segments', 'Segments'),
      keywords: text('places:segments', 'audiences target groups lists'),
      appId: 'crm',
      permission: 'marketing',
    },
  ],
  live: [
    { table: 'contact_segments', lists: ['audiences', 'contact-segments'] },
    { table: 'segment_members', lists: ['segment-members', 'campaign-people'] },
  ],
})
