import { Stamp } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/essentials/flow/approvals'

export default feature({
  routes: [
    { path: href, screen: () => import('./ApprovalsScreen').then((file) => file.ApprovalsScreen) },
    {
      path: '/essentials/flow/approvals/:id',
      screen: () => import('./ApprovalScreen').then((file) => file.ApprovalScreen),
    },
  ],
  navigation: [
    {
      section: 'home',
      order: 30,
      href,
      icon: Stamp,
      label: text('nav:approvals', 'Approvals'),
      keywords: text('places:approvals', 'approve sign off waiting requests permission'),
      count: () => import('./OpenApprovalCount').then((file) => file.OpenApprovalCount),
    },
  ],
  live: [
    { table: 'workflow_approval_comments', lists: ['approval-detail-comments'] },
    {
      table: 'workflow_approvals',
      lists: ['unified-approvals', 'flow-pending-approvals', 'open-approval-count', 'approved-acts', 'home-facts'],
    },
  ],
  records: [{ kind: 'approval', label: text('nav:approval', 'Approval'), icon: Stamp, href: (id) => `${href}/${id}` }],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
