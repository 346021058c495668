import { Banknote } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  records: [{ kind: 'till', label: text('nav:till', 'Till'), icon: Banknote, href: (id) => `/retail/till?till=${id}` }],
  routes: [{ path: '/retail/till', screen: () => import('./TillScreen').then((file) => file.TillScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 130,
      href: '/retail/till',
      icon: Banknote,
      label: text('nav:till', 'Till'),
      keywords: text('places:till', 'cash count close the day drawer'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
