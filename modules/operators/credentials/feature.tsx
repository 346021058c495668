/*
 * Registers the route of the credentials screen and its entry in the platform navigation, which
 * names both operator areas that the screen's tabs may need.
 */
import { KeySquare } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/credentials',
      // Imported on demand, so the screen's code is loaded when the route is opened and not with
      // the navigation.
      screen: () => import('./CredentialsScreen').then((file) => file.CredentialsScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 25,
      href: '/super-admin/credentials',
      icon: KeySquare,
      label: text('nav:platformKeys', 'Service Keys'),
      keywords: text('nav:platformKeysWords', 'credentials secrets providers print wallet'),
      minRole: 'operator',
      operatorArea: ['credentials', 'print_orders'],
    },
  ],
})
