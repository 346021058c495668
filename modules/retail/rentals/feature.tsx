import { KeyRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/rentals', screen: () => import('./RentalsScreen').then((file) => file.RentalsScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 150,
      href: '/retail/rentals',
      icon: KeyRound,
      label: text('nav:rentals', 'Rentals'),
      keywords: text('places:rentals', 'rent hire out lend deposit'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
