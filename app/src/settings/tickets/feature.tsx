import { LifeBuoy } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings/tickets', screen: () => import('./TicketsScreen').then((file) => file.TicketsScreen) }],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 70,
      href: '/settings/tickets',
      icon: LifeBuoy,
      label: text('nav:mySupport', 'My Support'),
      description: text('nav:mySupportDesc', 'Track your submitted support tickets and feature requests'),
      keywords: text('nav:mySupportWords', 'tickets help problems requests bugs feedback'),
    },
  ],
})
