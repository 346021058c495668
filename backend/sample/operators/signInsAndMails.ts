/*
 * Fills the sign-in log of one workspace and its outgoing mail. Both lists are computed from an
 * index, with small tables for the few entries that stand out, so they are the same on each run.
 * The log goes in as plain rows. The mails are built as objects in `afterwards` and inserted as
 * one JSON list.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** Who signs in, and the network that they mostly come from. */
const people = [
  ['Maya Okafor', 'maya', '84.212.10.7'],
  ['Jonas Lind', 'jonas', '84.212.10.7'],
  ['Priya Raman', 'priya', '51.175.88.20'],
  ['Samir Haddad', 'samir', '84.212.10.7'],
  ['Elin Berg', 'elin', '77.16.203.5'],
  ['Leila Hassan', 'leila', '84.212.10.7'],
] as const

/**
 * Keyed by the index of the event. Indexes that are not listed become `sign_in`.
 */
const otherEvents: Record<number, string> = {
  9: 'second_factor_added',
  31: 'second_factor_removed',
  32: 'second_factor_added',
}
/**
 * Keyed by the index of the mail, counted from 0, so 17 is the mail to buyer18.
 */
const failures: Record<number, string> = { 17: 'There is no such mailbox', 41: 'The mailbox is full' }
/**
 * Each is a beginning to which a number from 100 to 159 is added: mail 0 reads "Invoice 2026-0100"
 * and mail 17 "Your order H-2117".
 */
const subjects = ['Invoice 2026-0', 'Your order H-2', 'Reminder of invoice 2026-0', 'Receipt R-7']

export default sample({
  rows: (start) => ({
    identity_audit_log: Array.from({ length: 72 }, (_, index) => {
      // Steps of 5 through six people reach each of them before anyone comes again, so 72 events
      // make 12 for each.
      const [name, address, ip] = people[(index * 5) % people.length] ?? people[0]
      // Five events fall on a day, from 07 to 15 o'clock, going back 15 days. Event 12 lies three
      // days back at 11:22 and is the first from the other network.
      return {
        id: sampleId(`Identity event ${index}`),
        workspace_id: halden,
        event_type: otherEvents[index] ?? 'sign_in',
        user_id: sampleId(name),
        email: `${address}@halden.example`,
        // Now and then from elsewhere.
        ip_address: index % 13 === 12 ? '185.12.44.9' : ip,
        created_at: start.at(
          -Math.floor(index / 5) - 1,
          `${String(7 + (index % 5) * 2).padStart(2, '0')}:${10 + (index % 40)}`,
        ),
      }
    }),
  }),
  async afterwards(sql, start) {
    const mails = Array.from({ length: 60 }, (_, index) => {
      const recipient = `buyer${index + 1}@customers.example`
      // Twelve mails a day over the last five days. Minutes run from 10 to 54, so they need no
      // padding, unlike the hours.
      const sent_at = start.at(
        -Math.floor(index / 12) - 1,
        `${String(8 + (index % 10)).padStart(2, '0')}:${10 + (index % 45)}`,
      )
      const message = {
        kind: 'mail',
        to: recipient,
        workspace_id: halden,
        subject: `${subjects[index % subjects.length]}${100 + index}`,
        text: 'Dear customer,\n\nyou find everything in your account.\n\nHalden Ceramics',
        headers: { from: '"Halden Ceramics" <hello@halden.example>', to: recipient },
      }
      const failure = failures[index] ?? null
      // A mail that failed was never handed over, and the first three still wait without a
      // failure.
      return { recipient, message, sent_at, failure, handed_at: failure || index < 3 ? null : sent_at }
    })
    // `json_populate_recordset` reads the values with the column types of the table itself. The
    // list begins with yesterday's mails, so the sort is what puts the oldest in first.
    await sql.query(
      `insert into outbox.messages (recipient, message, sent_at, handed_at, failure)
       select recipient, message, sent_at, handed_at, failure from json_populate_recordset(null::outbox.messages, $1::json) order by sent_at`,
      [JSON.stringify(mails)],
    )
  },
})
