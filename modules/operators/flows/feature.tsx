/*
 * Registers the list and the editor of flows as routes, and a navigation entry for operators that
 * leads to the list.
 */
import { Workflow } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/onboarding-flows', screen: () => import('./FlowsScreen').then((file) => file.FlowsScreen) },
    { path: '/super-admin/onboarding-flows/:id', screen: () => import('./FlowScreen').then((file) => file.FlowScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 54,
      href: '/super-admin/onboarding-flows',
      icon: Workflow,
      label: text('nav:onboardingFlows', 'Onboarding Flows'),
      // Loaded through a dynamic import like the two screens above, so registering the feature
      // does not pull in their code.
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.FlowCount),
      minRole: 'operator',
      operatorArea: 'platform',
    },
  ],
})
