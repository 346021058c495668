import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  connections: [
    {
      service: 'microsoft-mail',
      serves: text('comms:connectAccount.microsoftServes', 'Your Microsoft email in Mail'),
      access: text('comms:connectAccount.microsoftAccess', 'Reads your email, and sends what you write from there'),
    },
    {
      service: 'google-mail',
      serves: text('comms:connectAccount.googleServes', 'Email from your Gmail address'),
      access: text('comms:connectAccount.googleAccess', 'Sends what you write from there, and reads nothing'),
    },
  ],
  live: [{ table: 'mail_email_accounts', lists: ['mail-accounts', 'mail-mailboxes'] }],
})
