import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/mail/contacts',
      screen: () => import('./MailContactsScreen').then((file) => file.MailContactsScreen),
    },
  ],
  live: [{ table: 'mail_contacts', lists: ['mail-contacts', 'mail-contact-groups', 'mail-recipients'] }],
})
