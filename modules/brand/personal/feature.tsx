import { Shapes } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/my-brand', screen: () => import('./MyBrandScreen').then((file) => file.MyBrandScreen) }],
  navigation: [
    {
      section: 'brand',
      order: 50,
      href: '/brand/my-brand',
      icon: Shapes,
      label: text('nav:myBrand', 'My Brand'),
      keywords: text('places:myBrand', 'personal logo portrait own colours'),
      appId: 'brand-studio',
      permission: 'assets',
    },
  ],
  live: [{ table: 'personal_assets', lists: ['personal-assets-for-kits'], isPersonal: true }],
})
