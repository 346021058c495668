import { Globe } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/domains', screen: () => import('./DomainsScreen').then((file) => file.DomainsScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 40,
      href: '/super-admin/domains',
      icon: Globe,
      label: text('nav:domains', 'Domains'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.DomainCount),
      minRole: 'operator',
      operatorArea: 'workspaces.view',
    },
  ],
})
