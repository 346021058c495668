import { ScrollText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/settings/audit', screen: () => import('./AuditScreen').then((file) => file.AuditScreen) },
    { path: '/ops/activity', screen: () => import('./ToAudit').then((file) => file.ToAudit) },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 190,
      href: '/settings/audit',
      icon: ScrollText,
      label: text('nav:auditTrail', 'Audit Trail'),
      description: text('nav:auditTrailDesc', 'Who did what in the workspace, and what was refused'),
      keywords: text('nav:auditTrailWords', 'activity history log security sign-ins export who changed'),
      minRole: 'admin',
      isAlsoForHr: true,
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
