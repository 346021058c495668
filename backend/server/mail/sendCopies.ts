import type { Sql } from '~/backend/server/database/database'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

const find = `
  select address from internal.mail_copies($1) address
  where $2::uuid is null or exists (select from workspace_department_mailboxes where mailbox_id = $2 and department <> 'hr')`

/** A link stands for whoever got it: where they sign, nobody else may. */
function withoutLink({ link, otherLink, ...letter }: Message): Message {
  const secrets = [link, otherLink].flatMap((one) => (one ? [one.href, escapeMarkup(one.href)] : []))
  const without = (text: string | undefined) => secrets.reduce((left, secret) => left?.replaceAll(secret, '…'), text)
  return { ...letter, text: without(letter.text), html: without(letter.html) }
}

/**
 * Gives those a copy who are to have one of all that a workspace writes in its own name. What somebody writes from a mailbox of
 * their own stays theirs.
 */
export async function sendCopies(
  sql: Sql,
  { workspaceId, mailboxId = null, sentTo }: { workspaceId: string; mailboxId?: string | null; sentTo: string[] },
  message: Omit<Message, 'to'>,
): Promise<void> {
  const copies = await sql.query<{ address: string }>(find, [workspaceId, mailboxId])
  for (const { address } of copies) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    if (!sentTo.includes(address)) await sendMessage(sql, withoutLink({ ...message, to: address }))
  }
}
