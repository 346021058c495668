import { Handshake } from 'lucide-react'
import { dealAddress } from '~/modules/growth/services/deal'
import { dealQueries, pipelineQueries } from '~/modules/growth/services/dealQueries'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/deals', screen: () => import('./DealsScreen').then((file) => file.DealsScreen) },
    { path: '/customers/deals/:id', screen: () => import('./DealScreen').then((file) => file.DealScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      order: 40,
      href: '/customers/deals',
      icon: Handshake,
      label: text('nav:deals', 'Deals'),
      permission: 'crm',
      startsWide: true,
    },
  ],
  create: [
    {
      order: 40,
      label: text('crm:deal', 'Deal'),
      action: text('crm:deals.newTitle', 'New deal'),
      icon: Handshake,
      href: '/customers/deals?new',
      permission: 'crm',
      permissionLevel: 'contribute',
    },
  ],
  live: [{ table: 'hub_deals', lists: [...dealQueries, ...pipelineQueries] }],
  records: [{ kind: 'deal', label: text('crm:deal', 'Deal'), icon: Handshake, href: dealAddress }],
})
