import type { Sql } from '~/backend/server/database/database'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'
import { isEmail } from '~/packages/core/people/isEmail'
import { fullAddress } from './fullAddress'
import { sendCopies } from './sendCopies'

type Letter = Pick<
  Message,
  'subject' | 'text' | 'html' | 'attachments' | 'link' | 'agreement' | 'signable' | 'answer'
> & {
  /** Who gets a copy; of `bcc` the others hear nothing. */
  cc?: string[]
  bcc?: string[]
  /** Where answers go, in place of the mailbox. */
  replyTo?: string
  /** Who writes: they get the answers where the company names no address. */
  writer?: string | null
  /** Which of several companies of the workspace writes. */
  entityId?: string | null
  /** The mail of theirs that this one answers, by its Message-ID: their program shows both as one conversation. */
  answers?: string
}

/** The first mailbox of the first of these departments that has one; not one that is switched off, and takes no answers. */
const mailbox = `
  select m.email_address as email, coalesce(d.display_name_override, m.display_name, w.name) as name, d.reply_to_override as reply_to
  from workspace_department_mailboxes d join mail_mailboxes m on m.id = d.mailbox_id and m.is_active join workspaces w on w.id = d.workspace_id
  where d.workspace_id = $1 and d.department = any ($2) order by array_position($2, d.department), d.is_primary desc limit 1`

/** What the company is called, and where its customers reach it. What HR writes is answered to HR alone. */
const ownSigns = `
  select coalesce(nullif(e.legal_name, ''), e.entity_name, w.name) as name,
    coalesce(case when 'hr' <> all ($2) then nullif(btrim(e.email), '') end, internal.reached_at(w.id, $2, $3)) as email
  from workspaces w left join equity_entities e on e.id = $4 and e.workspace_id = w.id and e.is_primary is not true where w.id = $1`

/**
 * Writes to a customer from the mailbox of a department. Several departments are tried in their order. Where the workspace has
 * none of them the platform writes in the name of the company, and answers go to the address of that, or to whoever writes.
 */
export async function sendToCustomer(
  sql: Sql,
  workspaceId: string,
  to: string | string[],
  { cc = [], bcc = [], replyTo, writer, entityId, answers, answer, ...letter }: Letter,
  departments = ['support'],
): Promise<void> {
  const [from] = await sql.query<{ email: string; name: string; reply_to: string | null }>(mailbox, [
    workspaceId,
    departments,
  ])
  const isToOwnPeople = departments.includes('hr')
  const [company] = from
    ? []
    : await sql.query<{ name: string; email: string | null }>(ownSigns, [
        workspaceId,
        departments,
        writer ?? null,
        entityId ?? null,
      ])
  const ownAddress = isEmail(company?.email ?? '') && company?.email
  const answersTo = replyTo || from?.reply_to || ownAddress
  const headers = (from || answersTo || answers) && {
    ...(from && { from: fullAddress(from.name, from.email) }),
    to: [to].flat().join(', '),
    ...(cc.length > 0 && { cc: cc.join(', ') }),
    ...(answersTo && { 'reply-to': answersTo }),
    ...(answers && { 'in-reply-to': answers, references: answers }),
  }
  const message = {
    kind: 'mail' as const,
    workspace_id: workspaceId,
    ...(company && { company: company.name }),
    ...(entityId && { entity_id: entityId }),
    ...letter,
    ...(headers && { headers }),
  }
  const sentTo = [...new Set([to, cc, bcc].flat().map((one) => one.toLowerCase()))]
  for (const address of sentTo) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    await sendMessage(sql, { ...message, ...(answer && { answer }), to: address })
  }
  // What the company writes to its own people is between the two.
  if (!isToOwnPeople) await sendCopies(sql, { workspaceId, sentTo }, message)
}
