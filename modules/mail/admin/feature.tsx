/*
 * Declares the mail administration to the app: its route, its entry in the navigation and the
 * tables whose changes concern it. The `live` entries name 'mail-admin', the first part of the
 * query keys under which the console caches its lists.
 */
import { MailCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/mail/admin/*',
      // The path ends in a wildcard, so the addresses of the single pages lead to this screen too.
      screen: () => import('./MailAdminConsole').then((file) => file.MailAdminConsole),
    },
  ],
  navigation: [
    {
      section: 'mail',
      order: 90,
      href: '/intelligence/mail/admin',
      icon: MailCheck,
      label: text('nav:mailAdmin', 'Mail administration'),
      description: text('nav:mailAdminDesc', 'Mailboxes, groups, further addresses and domains of the company'),
      keywords: text(
        'nav:mailAdminWords',
        'mailbox quota alias group distribution list domain dns audit digital card template',
      ),
      appId: 'email',
      minRole: 'admin',
      instead: '/intelligence/mail',
      panel: () => import('./MailAdminPages').then((file) => file.MailAdminPages),
    },
  ],
  live: [
    { table: 'mail_mailboxes', lists: ['mail-admin'] },
    { table: 'mail_groups', lists: ['mail-admin'] },
    { table: 'mail_aliases', lists: ['mail-admin'] },
  ],
})
