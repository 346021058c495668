/*
 * Adds the teamwork around mail to the sample: a note and a read receipt on one support mail, a
 * labelling rule and a task for Maya. Rows refer to records by calling `sampleId` with their
 * names, so a name has to be spelled exactly as it is where the record is made.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const own = { workspace_id: halden }
/**
 * The names and the variables match by position, so both lists have to change together.
 */
const [maya, elin, jonas] = ['Maya Okafor', 'Elin Berg', 'Jonas Lind'].map((name) => sampleId(name))
const support = { ...own, mailbox_id: sampleId('Mailbox support'), message_id: sampleId('Support mail 1') }

/** What colleagues say to each other about a mail of customers, and what Maya wants done with hers. */
export default sample({
  // Elin reads the mail at 15:02 and writes her note at 15:05, in that order. Jonas stands both in
  // the text of the note and in `mentions`, with the same id.
  rows: (start) => ({
    mail_internal_notes: [
      {
        ...support,
        id: sampleId('Note on the chipped plates'),
        thread_id: sampleId('Mail thread support 1'),
        body: `The same box as in February. @[Jonas Lind](${jonas}), can we replace them from stock?`,
        mentions: [jonas!],
        created_by: elin,
        created_at: start.at(-1, '15:05'),
      },
    ],
    mail_read_receipts: [
      { ...support, id: sampleId('Elin read of the plates'), created_by: elin, read_at: start.at(-1, '15:02') },
    ],
    mail_action_rules: [
      {
        ...own,
        id: sampleId('Rule for Nordhem'),
        mailbox_id: sampleId('Mailbox maya'),
        match_from_domain: 'nordhem.example',
        action: 'label',
        action_label: 'Wholesale',
        created_by: maya,
      },
    ],
    mail_tasks: [
      {
        ...own,
        id: sampleId('Mail task on the March price'),
        user_id: maya!,
        title: 'Ask Samir about the March price',
        linked_email_id: sampleId('Mail Shelf displays in oak 2'),
        due_date: start.at(1, '16:00'),
        priority: 'high',
        created_by: maya,
      },
    ],
  }),
})
