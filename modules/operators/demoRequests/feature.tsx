import { Presentation } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/demo-leads',
      screen: () => import('./DemoRequestsScreen').then((file) => file.DemoRequestsScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 10,
      href: '/super-admin/demo-leads',
      icon: Presentation,
      label: text('nav:demoRequests', 'Demo Requests'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.RequestCount),
      minRole: 'operator',
      operatorArea: 'enquiries',
    },
  ],
})
