import { Settings } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/retail/settings', screen: () => import('./ShopSettingsScreen').then((file) => file.ShopSettingsScreen) },
  ],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 190,
      href: '/retail/settings',
      icon: Settings,
      label: text('nav:shopSettings', 'Shop settings'),
      keywords: text('places:shopSettings', 'opening hours venue receipt printer'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
  live: [{ table: 'business_locations', lists: ['business-locations', 'epos-venues'] }],
})
