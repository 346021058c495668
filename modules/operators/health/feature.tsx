/*
 * Registers the health screen: its route, which loads the screen only when it is opened, and its
 * place in the platform navigation for operators with the 'health' or 'figures' area.
 */
import { HeartPulse } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/super-admin/health', screen: () => import('./HealthScreen').then((file) => file.HealthScreen) }],
  navigation: [
    {
      section: 'platform',
      order: 5,
      href: '/super-admin/health',
      icon: HeartPulse,
      label: text('nav:platformHealth', 'Health'),
      keywords: text('nav:platformHealthWords', 'costs AI audit storage limits cards outage figures'),
      minRole: 'operator',
      operatorArea: ['health', 'figures'],
    },
  ],
})
