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
      appId: 'email',
      panel: () => import('./MailFolders').then((file) => file.MailFolders),
    },
  ],
  offline: [
    offlineSource('mail-mailboxes', async (id) =>
      (await import('~/shared/signatures/signaturesData')).ownMailboxesQuery(id),
    ),
  ],
})
