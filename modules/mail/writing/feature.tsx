import { Mail } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  create: [
    {
      order: 70,
      label: text('nav:mail', 'Mail'),
      action: text('nav:newMail', 'New Email'),
      icon: Mail,
      href: '/intelligence/mail?compose=1',
      dialog: () => import('./NewMail').then((file) => file.NewMail),
    },
  ],
  parts: [{ place: 'listener', order: 70, part: () => import('./MailDock').then((file) => file.MailDock) }],
  live: [
    { table: 'mail_mailboxes', lists: ['mail-mailboxes', 'campaign-senders'] },
    { table: 'workspace_signature_templates', lists: ['mail-signatures'] },
  ],
})
