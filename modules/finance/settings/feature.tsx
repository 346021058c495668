import { Stamp } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const approvals = '/ops/finance/approvals'

export default feature({
  routes: [
    {
      path: '/finance/settings',
      screen: () => import('./FinanceSettingsScreen').then((file) => file.FinanceSettingsScreen),
    },
    {
      path: '/ops/finance/approvals',
      screen: () => import('./FinanceApproverGate').then((file) => file.FinanceApproverGate),
    },
  ],
  // Approvers need no rights in finance.
  areas: [{ href: approvals, label: text('nav:financeApprovals', 'Finance Approvals'), isOpenToAll: true }],
  actions: [
    { label: text('nav:financeApprovals', 'Finance Approvals'), icon: Stamp, href: approvals, permission: 'finance' },
  ],
})
