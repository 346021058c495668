import { LifeBuoy } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/settings/tickets', screen: () => import('./TicketsScreen').then((file) => file.TicketsScreen) }],
  navigation: [
    {
      section: 'settings',
      order: 60,
      href: '/settings/tickets',
      icon: LifeBuoy,
      label: text('nav:mySupport', 'My Support'),
      keywords: text('nav:mySupportWords', 'tickets help problems requests bugs feedback'),
    },
  ],
})
