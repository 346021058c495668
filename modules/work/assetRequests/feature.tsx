import { ImagePlus } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const guard = { permission: 'projects', permissionLevel: 'contribute' } as const

export default feature({
  routes: [
    {
      path: '/brand/requests',
      screen: () => import('./AssetRequestsScreen').then((file) => file.AssetRequestsScreen),
    },
    {
      path: '/ops/requests/:id',
      screen: () => import('./AssetRequestScreen').then((file) => file.AssetRequestScreen),
    },
  ],
  navigation: [
    {
      section: 'brand',
      order: 45,
      href: '/brand/requests',
      icon: ImagePlus,
      label: text('nav:assetRequests', 'Asset Requests'),
      keywords: text('places:assetRequests', 'order a design ask for pictures images banner'),
      ...guard,
    },
  ],
  actions: [
    {
      label: text('nav:requestAsset', 'Request an asset'),
      icon: ImagePlus,
      href: '/brand/requests?openRequest=true',
      ...guard,
    },
  ],
  live: [{ table: 'hub_tasks', lists: ['my-asset-requests'] }],
})
