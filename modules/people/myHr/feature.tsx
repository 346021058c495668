/*
 * Registers four screens beneath /ops/member, one navigation entry in the home section and one
 * personal setup step about policies. The screens are loaded through dynamic imports when their
 * functions are called. Both the navigation entry and the step lead to paths from the routes list,
 * so a changed path has to be changed there as well.
 */
import { IdCard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/member', screen: () => import('./MyHrScreen').then((file) => file.MyHrScreen) },
    { path: '/ops/member/documents', screen: () => import('./DocumentsScreen').then((file) => file.DocumentsScreen) },
    {
      path: '/ops/member/certifications',
      // The import yields the whole module, so the named export has to be picked out of it.
      screen: () => import('./OwnCertificatesScreen').then((file) => file.OwnCertificatesScreen),
    },
    { path: '/ops/member/profile', screen: () => import('./ProfileScreen').then((file) => file.ProfileScreen) },
  ],
  navigation: [
    {
      section: 'home',
      order: 40,
      href: '/ops/member',
      icon: IdCard,
      label: text('nav:myHr', 'My HR'),
      keywords: text(
        'places:myHr',
        'vacation holiday leave days off sick payslip salary contract certificates my documents',
      ),
      appId: 'hr',
      employeeView: true,
    },
  ],
  setup: [
    {
      id: 'policies',
      isPersonal: true,
      after: 'policies-given',
      order: 76,
      title: text('common:home.checklist.steps.policies.title', 'Read the policies'),
      description: text('common:home.checklist.steps.policies.description', 'Confirm each one once you have read it'),
      href: '/ops/member/documents',
    },
  ],
})
