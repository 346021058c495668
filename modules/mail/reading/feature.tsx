import { Mail } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/intelligence/mail', screen: () => import('./MailScreen').then((file) => file.MailScreen) }],
  navigation: [
    {
      section: 'mail',
      order: 10,
      href: '/intelligence/mail',
      isBasic: true,
      icon: Mail,
      label: text('nav:mail', 'Mail'),
      keywords: text('places:mail', 'inbox email e-mail messages drafts sent newsletters'),
      appId: 'email',
      countsNews: true,
      count: () => import('./news/MailCount').then((file) => file.MailCount),
      panel: () => import('./MailFolders').then((file) => file.MailFolders),
    },
  ],
  parts: [
    {
      place: 'palette',
      order: 20,
      appId: 'email',
      part: () => import('./news/MailInPalette').then((file) => file.MailInPalette),
    },
    {
      place: 'catch up items',
      order: 10,
      appId: 'email',
      part: () => import('./news/MailInCatchUp').then((file) => file.MailInCatchUp),
    },
    {
      place: 'listener',
      order: 80,
      appId: 'email',
      part: () => import('./news/MailListener').then((file) => file.MailListener),
    },
  ],
  live: [
    { table: 'mail_messages', lists: ['new-mail', 'catch-up', 'mail-first-steps'] },
    { table: 'mail_auto_replies', lists: ['mail-first-steps'] },
    { table: 'hub_booking_types', lists: ['mail-first-steps'] },
  ],
  setup: [
    {
      id: 'mailbox',
      isPersonal: true,
      order: 35,
      title: text('common:home.checklist.steps.mailbox.title', 'Make your mailbox'),
      description: text(
        'common:home.checklist.steps.mailbox.description',
        'Customers and colleagues write to you here, and what you send comes from it',
      ),
      href: '/intelligence/mail',
      appId: 'email',
    },
  ],
  offline: [
    offlineSource('mail-mailboxes', async (id) =>
      (await import('~/shared/signatures/signaturesData')).ownMailboxesQuery(id),
    ),
  ],
})
