import { ScanBarcode } from 'lucide-react'
import { counterAddress } from '~/modules/retail/services/venue'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/retail/epos',
      hasOwnFrame: true,
      screen: () => import('./CounterScreen').then((file) => file.CounterScreen),
    },
  ],
  navigation: [
    {
      section: 'retail',
      order: 10,
      href: counterAddress,
      icon: ScanBarcode,
      label: text('nav:counter', 'Counter'),
      keywords: text('places:counter', 'till pos point of sale cash register checkout sell'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
