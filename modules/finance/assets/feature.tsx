import { Package } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/assets', screen: () => import('./AssetsScreen').then((file) => file.AssetsScreen) },
    { path: '/ops/assets/:id', screen: () => import('./AssetScreen').then((file) => file.AssetScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:money', 'Money'),
      order: 120,
      href: '/ops/assets',
      icon: Package,
      label: text('nav:fixedAssets', 'Fixed Assets'),
      keywords: text('places:fixedAssets', 'depreciation equipment machines inventory value'),
      description: text('nav:fixedAssetsHint', 'What the company owns, and what it is still worth'),
      appId: 'finance',
      permission: 'finance',
    },
  ],
  live: [{ table: 'fixed_assets', lists: ['fixed_assets', 'asset_lifecycle', 'asset_maintenance'] }],
  records: [
    {
      kind: 'fixed_asset',
      label: text('nav:fixedAsset', 'Fixed asset'),
      icon: Package,
      href: (id) => `/ops/assets/${id}`,
    },
  ],
})
