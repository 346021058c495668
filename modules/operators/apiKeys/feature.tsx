/*
 * Registers the API keys screen, loaded when its route is opened, and its entry in the platform
 * section of the navigation, with a count that is loaded separately and limits by role and area.
 */
import { KeyRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/api-keys', screen: () => import('./ApiKeysScreen').then((file) => file.ApiKeysScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 20,
      href: '/super-admin/api-keys',
      icon: KeyRound,
      label: text('nav:apiKeys', 'API Keys'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.KeyCount),
      minRole: 'operator',
      operatorArea: 'workspaces.view',
    },
  ],
})
