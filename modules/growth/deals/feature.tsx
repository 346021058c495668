import { Handshake } from 'lucide-react'
import { dealAddress } from '~/shared/customers/deal'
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
      isBasic: true,
      icon: Handshake,
      label: text('nav:deals', 'Deals'),
      keywords: text('places:deals', 'pipeline opportunities sales forecast crm'),
      appId: 'crm',
      permission: 'crm',
      count: () => import('~/modules/growth/services/CrmCount').then((file) => file.DealCount),
      isBoard: true,
    },
  ],
  create: [
    {
      order: 40,
      label: text('nav:deal', 'Deal'),
      action: text('nav:newDeal', 'New Deal'),
      icon: Handshake,
      href: '/customers/deals?new',
      dialog: () => import('./NewDealDialog').then((file) => file.NewDealDialog),
      appId: 'crm',
      permission: 'crm',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 10,
      appId: 'crm',
      permission: 'crm',
      part: () => import('./ClosingDealsWidget').then((file) => file.ClosingDealsWidget),
      card: {
        kind: 'closing-deals',
        title: text('crm:deals.closing', 'Deals that close soon'),
        sizes: ['medium', 'small', 'large'],
        fromStart: true,
      },
    },
    {
      place: 'company figure',
      order: 10,
      permission: 'crm',
      part: () => import('./RelatedDeals').then((file) => file.CompanyPipeline),
    },
    {
      place: 'company actions',
      order: 10,
      permission: 'crm',
      part: () => import('./RelatedDeals').then((file) => file.NewCompanyDeal),
    },
    {
      place: 'company panel',
      order: 20,
      permission: 'crm',
      part: () => import('./RelatedDeals').then((file) => file.CompanyDeals),
    },
    {
      place: 'contact panel',
      order: 20,
      permission: 'crm',
      part: () => import('./RelatedDeals').then((file) => file.ContactDeals),
    },
  ],
  live: [{ table: 'hub_deals', lists: [...dealQueries, ...pipelineQueries, 'crm-activities'] }],
  records: [{ kind: 'deal', label: text('nav:deal', 'Deal'), icon: Handshake, href: dealAddress }],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  setup: [
    {
      id: 'deal',
      order: 50,
      title: text('common:home.checklist.steps.deal.title', 'Add your first deal'),
      description: text('common:home.checklist.steps.deal.description', 'See what is likely to come in, and when'),
      href: '/customers/deals?new',
      permission: 'crm',
      permissionLevel: 'contribute',
    },
  ],
  fields: {
    stage: text('crm:field.stage', 'stage'),
    probability: text('crm:field.probability', 'probability'),
    expected_close_date: text('crm:field.closeDate', 'close date'),
    deal_type: text('crm:field.type', 'type'),
    lost_reason: text('crm:field.lostReason', 'lost reason'),
  },
})
