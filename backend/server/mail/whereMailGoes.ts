import type { Sql } from '~/backend/server/database/database'
import type { ArrivingMail } from './arrivingMail'
import { isAwayNote, isBulkMail } from './judgeMail'
import type { Mailbox } from './receiveMail'

export type MailGroup = {
  id: string
  workspace_id: string
  name: string
  email_address: string
  auto_reply_enabled: boolean
  auto_reply_message: string | null
}

/** The members of a group who read their mail elsewhere. */
export type Handing = { group: MailGroup; outside: string[] }

export type Ways = {
  /** The addresses that lead somewhere here, in small letters. */
  known: Set<string>
  /** Each once, however many addresses lead there. */
  mailboxes: Mailbox[]
  groups: Handing[]
  /** Groups that do not take this mail, or in which nobody is left. */
  closed: string[]
}

type Way = { asked: string; mailbox_id: string | null; outside: string | null; group_id: string | null }

type Going = Pick<ArrivingMail, 'from' | 'subject' | 'headers'>

/** What a program answered by itself. A group would hand it round, and get the next one. */
const isEcho = ({ from, subject, headers }: Going): boolean =>
  /\bauto-replied\b/i.test(headers['auto-submitted']?.join() ?? '') ||
  // People write about parties out of the office, too.
  (isAwayNote(subject) && isBulkMail(headers, from.email)) ||
  /^(mailer-daemon|postmaster)@/i.test(from.email)

/** Where a mail goes that is for these addresses, whether it arrives or is sent from here. `sender` is who has proved to write it. */
export async function whereMailGoes(
  sql: Sql,
  addresses: string[],
  mail: Going,
  sender: string | null = mail.from.email,
): Promise<Ways> {
  // A group that has handed the mail on does not get it again.
  const passed = new Set(mail.headers['x-loop']?.map((address) => address.trim().toLowerCase()))
  const ways = await sql.query<Way>('select * from internal.mail_goes_to($1, $2, $3)', [
    addresses.filter((address) => !passed.has(address.toLowerCase())),
    sender,
    isEcho(mail),
  ])
  const leading = ways.filter(({ mailbox_id, outside }) => mailbox_id ?? outside)
  const mailboxes = await sql.query<Mailbox>(
    'select id, workspace_id from mail_mailboxes where id = any ($1) order by created_at, id',
    [leading.flatMap(({ mailbox_id }) => mailbox_id ?? [])],
  )
  const groups = await sql.query<MailGroup>(
    `select id, workspace_id, name, email_address, auto_reply_enabled, auto_reply_message from mail_groups
     where id = any ($1) order by email_address`,
    [leading.flatMap(({ group_id }) => group_id ?? [])],
  )
  const known = new Set(ways.map(({ asked }) => asked))
  const open = new Set(leading.map(({ asked }) => asked))
  /** Whoever is in several groups gets it from the first one. */
  const firstWay = new Map(
    leading.toReversed().flatMap(({ outside, group_id }) => (outside ? [[outside, group_id] as const] : [])),
  )
  return {
    known,
    mailboxes,
    groups: groups.map((group) => ({
      group,
      outside: [...firstWay].flatMap(([outside, group_id]) => (group_id === group.id ? outside : [])),
    })),
    closed: [...known].filter((address) => !open.has(address)),
  }
}
