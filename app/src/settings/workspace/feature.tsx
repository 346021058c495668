import { Building2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/settings/workspace', screen: () => import('./WorkspaceScreen').then((file) => file.WorkspaceScreen) },
    {
      path: '/end-workspace',
      screen: () => import('./end/ConfirmDeletionScreen').then((file) => file.ConfirmDeletionScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 110,
      href: '/settings/workspace',
      activeExactPaths: ['/end-workspace'],
      icon: Building2,
      label: text('nav:workspaceSettings', 'Workspace'),
      description: text('nav:workspaceSettingsDesc', 'Branding, company details, domain, documents, usage, and SSO'),
      keywords: text(
        'nav:workspaceWords',
        'name logo colours typefaces fonts brand company address tax vat bank account documents templates invoices style',
      ),
      minRole: 'admin',
    },
  ],
  log: { workspace_renamed: text('crm:team.renamed', 'Workspace renamed to {{name}}') },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
