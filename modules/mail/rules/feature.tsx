import { feature } from '~/shared/nav/feature'

export default feature({
  live: [
    { table: 'mail_action_rules', lists: ['mail-rules'] },
    { table: 'mail_mailbox_integrations', lists: ['mailbox-integration', 'mail-mailboxes'] },
  ],
})
