import { aiFlag } from '~/packages/core/rights/featureFlags'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/call', screen: () => import('./CallsPage').then((file) => file.CallsPage) },
    { path: '/intelligence/call/:numberId', screen: () => import('./CallsPage').then((file) => file.CallsPage) },
  ],
  areas: [
    {
      href: '/intelligence/call',
      label: text('nav:aiPhone', 'AI Phone'),
      appId: 'support',
      permission: 'support',
      featureKey: aiFlag,
    },
  ],
  live: [
    { table: 'hub_communication_logs', lists: ['agent-calls', 'call-figures'] },
    { table: 'phone_numbers', lists: ['managed-numbers'] },
  ],
})
