import { HeartPulse } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/customers/health', screen: () => import('./HealthScreen').then((file) => file.HealthScreen) }],
  navigation: [
    {
      section: 'customers',
      group: text('nav:service', 'Service'),
      order: 210,
      href: '/customers/health',
      icon: HeartPulse,
      label: text('nav:health', 'Customer Health'),
      permission: 'crm',
    },
  ],
  parts: [
    {
      place: 'contact panel',
      order: 5,
      permission: 'crm',
      part: () => import('./ContactHealth').then((file) => file.ContactHealth),
    },
  ],
  live: [{ table: 'hub_customer_states', lists: ['customer-states'] }],
})
