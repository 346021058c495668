/*
 * Registers the presets screen under its route and in the platform navigation for operators, with
 * screen and count imported only when their functions are called.
 */
import { Layers } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/presets', screen: () => import('./PresetsScreen').then((file) => file.PresetsScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 52,
      href: '/super-admin/presets',
      icon: Layers,
      label: text('nav:presets', 'Presets'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.PresetCount),
      minRole: 'operator',
      operatorArea: 'platform',
    },
  ],
})
