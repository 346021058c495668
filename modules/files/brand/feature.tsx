import { SwatchBook } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/brand/dam/files/brand', screen: () => import('./BrandAssetsPage').then((file) => file.BrandAssetsPage) },
  ],
  live: [
    { table: 'brand_hub_assets', lists: ['brand-assets', 'dam-brand-assets', 'dam-all-assets', 'brand-colors'] },
    { table: 'brand_hub_folders', lists: ['dam-brand-folders'] },
    { table: 'brand_kits', lists: ['brand-kits', 'brand-colors'] },
    { table: 'personal_assets', lists: ['dam-personal-assets'], isPersonal: true },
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
