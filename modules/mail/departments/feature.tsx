import { Mail } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/departments',
      screen: () => import('./DepartmentsScreen').then((file) => file.DepartmentsScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 150,
      href: '/settings/departments',
      icon: Mail,
      label: text('nav:departments', 'Department emails'),
      description: text('nav:departmentsDesc', 'Map shared mailboxes to support, sales, HR, and other departments'),
      keywords: text('nav:departmentsWords', 'mail email domain dns spf dkim dmarc spam phishing attachments'),
      minRole: 'admin',
    },
  ],
  live: [
    { table: 'workspace_department_mailboxes', lists: ['department-mailboxes'] },
    { table: 'email_domains', lists: ['mail-admin', 'mail-domains'] },
    { table: 'mail_spam_settings', lists: ['mail-spam-settings'] },
  ],
})
