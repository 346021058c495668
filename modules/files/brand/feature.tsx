import { SwatchBook } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/brand/dam/files/brand', screen: () => import('./BrandAssetsPage').then((file) => file.BrandAssetsPage) },
  ],
  navigation: [
    {
      section: 'brand',
      order: 40,
      href: '/brand/dam/files/brand',
      icon: SwatchBook,
      label: text('nav:brandAssets', 'Brand Assets'),
      appId: 'assets',
      permission: 'assets',
    },
  ],
})
