/*
 * Registers the phones screen under its route and in the platform navigation for operators. Screen
 * and count sit behind dynamic imports, so their code is loaded when these functions are first
 * called.
 */
import { Phone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/super-admin/phones', screen: () => import('./PhonesScreen').then((file) => file.PhonesScreen) }],
  navigation: [
    {
      section: 'platform',
      order: 45,
      href: '/super-admin/phones',
      icon: Phone,
      label: text('nav:platformPhones', 'Phones'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.NumberCount),
      minRole: 'operator',
      operatorArea: 'phones',
    },
  ],
})
