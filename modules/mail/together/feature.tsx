import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'mail panel',
      order: 20,
      appId: 'email',
      part: () => import('./NotesCard').then((file) => file.NotesCard),
    },
  ],
  live: [
    // Whoever no longer shares a mailbox is out of its lists at once.
    { table: 'mail_shared_mailbox_members', lists: ['mail-mailboxes', 'mailbox-members', 'mail-storage', 'new-mail'] },
    { table: 'mail_internal_notes', lists: ['mail-conversation'] },
    { table: 'mail_read_receipts', lists: ['mail-conversation'] },
  ],
})
