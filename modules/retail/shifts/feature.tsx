import { CalendarClock } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/roster', screen: () => import('./RosterScreen').then((file) => file.RosterScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 120,
      href: '/retail/roster',
      icon: CalendarClock,
      label: text('nav:staffRoster', 'Staff roster'),
      keywords: text('places:staffRoster', 'shop shifts rota waiters pin'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
