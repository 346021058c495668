/*
 * Registers the tables page with its route and its entry in the retail navigation; the dynamic
 * import loads the screen's code when the route's screen function is called.
 */
import { Armchair } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/tables', screen: () => import('./TablesScreen').then((file) => file.TablesScreen) }],
  navigation: [
    {
      section: 'retail',
      order: 20,
      href: '/retail/tables',
      icon: Armchair,
      label: text('nav:tables', 'Tables'),
      keywords: text('places:tables', 'restaurant seats floor plan guests'),
      appId: 'kitchen-tables',
      permission: 'retail',
    },
  ],
})
