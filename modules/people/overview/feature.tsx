/*
 * Announces the HR overview to the app: the route /hr, whose screen is imported on demand, and its
 * entry in the People group of the navigation. The entry asks for the manage level of the hr
 * permission and names ownHrAddress as the page to use instead.
 */
import { HeartHandshake } from 'lucide-react'
import { ownHrAddress } from '~/shared/people/employee'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/hr', screen: () => import('./HrScreen').then((file) => file.HrScreen) }],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 195,
      href: '/hr',
      exactMatch: true,
      activePrefixes: ['/hr/policies', '/hr/certificates', '/hr/onboarding', '/hr/setup'],
      icon: HeartHandshake,
      label: text('nav:hr', 'HR'),
      keywords: text('places:hr', 'human resources policies certificates onboarding personnel handbook'),
      description: text('nav:hrHint', 'Who is away, who is new, and what is late'),
      appId: 'hr',
      permission: 'hr',
      permissionLevel: 'manage',
      instead: ownHrAddress,
    },
  ],
})
