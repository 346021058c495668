import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/mail/contacts',
      screen: () => import('./MailContactsScreen').then((file) => file.MailContactsScreen),
    },
  ],
  parts: [
    {
      place: 'contact panel',
      order: 90,
      appId: 'email',
      part: () => import('./InAddressBook').then((file) => file.InAddressBook),
    },
  ],
  live: [{ table: 'mail_contacts', lists: ['mail-contacts', 'mail-contact-groups', 'mail-recipients'] }],
})
