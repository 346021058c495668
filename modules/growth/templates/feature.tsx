import { LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/templates', screen: () => import('./TemplatesScreen').then((file) => file.TemplatesScreen) },
    {
      path: '/customers/templates/:id',
      hasOwnFrame: true,
      screen: () => import('./design/DesignScreen').then((file) => file.DesignScreen),
    },
  ],
  areas: [
    {
      href: '/customers/templates',
      label: text('nav:templates', 'Document templates'),
      appId: 'crm',
      permission: 'sales',
    },
  ],
  actions: [
    {
      label: text('nav:templates', 'Document templates'),
      icon: LayoutTemplate,
      href: '/customers/templates',
      appId: 'crm',
      permission: 'sales',
    },
  ],
  live: [{ table: 'hub_proposal_templates', lists: ['proposal-templates', 'proposal-template'] }],
})
