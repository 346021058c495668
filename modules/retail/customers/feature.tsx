import { Heart } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/loyalty', screen: () => import('./LoyaltyScreen').then((file) => file.LoyaltyScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 110,
      href: '/retail/loyalty',
      icon: Heart,
      label: text('nav:loyalty', 'Loyalty'),
      keywords: text('places:loyalty', 'points rewards regulars gift cards'),
      appId: 'loyalty',
      permission: 'retail',
    },
  ],
})
