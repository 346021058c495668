/*
 * Registers the screens for policies and certificates, a tab among the employee tabs, the help
 * articles and the tables tied to cached lists. Screens, parts and articles sit behind dynamic
 * imports, so their modules load when the functions are called. The list names for policies,
 * versions and acknowledgments equal the first element of the query keys in policiesData.ts, so a
 * key has to be renamed in both places.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/policies', screen: () => import('./PoliciesScreen').then((file) => file.PoliciesScreen) },
    { path: '/hr/policies/:id', screen: () => import('./PolicyScreen').then((file) => file.PolicyScreen) },
    { path: '/hr/certificates', screen: () => import('./CertificatesScreen').then((file) => file.CertificatesScreen) },
  ],
  parts: [
    {
      place: 'employee tabs',
      order: 30,
      part: () => import('./EmployeePolicies').then((file) => file.EmployeePolicies),
      tab: { id: 'policies', label: text('policies:title', 'Policies') },
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'compliance_policies', lists: ['compliance-policies'] },
    { table: 'policy_versions', lists: ['policy-versions'] },
    { table: 'policy_acknowledgments', lists: ['policy-acknowledgments'] },
    { table: 'training_records', lists: ['training-records'] },
  ],
})
