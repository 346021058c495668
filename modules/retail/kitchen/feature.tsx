import { ChefHat } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/kitchen', screen: () => import('./KitchenScreen').then((file) => file.KitchenScreen) }],
  navigation: [
    {
      section: 'retail',
      order: 30,
      href: '/retail/kitchen',
      icon: ChefHat,
      label: text('nav:kitchen', 'Kitchen'),
      keywords: text('places:kitchen', 'orders cooking dishes kds'),
      appId: 'kitchen-tables',
      permission: 'retail',
      isBoard: true,
    },
  ],
})
