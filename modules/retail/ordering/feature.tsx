/*
 * Registers the online ordering screen with a route and an entry in the retail navigation; both
 * must name the same path for the entry to lead there.
 */
import { Smartphone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/retail/ordering',
      // Imported on demand, so the screen's code is not loaded with this registration.
      screen: () => import('./OnlineOrderingScreen').then((file) => file.OnlineOrderingScreen),
    },
  ],
  navigation: [
    {
      section: 'retail',
      order: 40,
      href: '/retail/ordering',
      icon: Smartphone,
      label: text('nav:onlineOrdering', 'Online ordering'),
      keywords: text('places:onlineOrdering', 'takeaway delivery qr code order by phone'),
      appId: 'ordering',
      permission: 'retail',
    },
  ],
})
