import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mailToTicket } from './tickets/mailToTicket'

const uuid = v.pipe(v.string(), v.uuid())
const wish = v.object({
  email_id: v.optional(uuid),
  /** A mail as one mailbox holds it, in place of its entry among those for the tickets. */
  message_id: v.optional(uuid),
  ticket_id: v.optional(uuid),
})

/** Enters a mail for the tickets from any mailbox that serves customers, for whoever reads it there. */
async function enterMail({ asCaller, asService }: FunctionCall, messageId: string): Promise<string | undefined> {
  const [readable] = await asCaller((sql) =>
    sql.query(
      `select from mail_messages m join mail_mailboxes b on b.id = m.mailbox_id
       where m.id = $1 and not m.is_outbound and m.workspace_id in (select my_workspaces('support', 'contribute')) and internal.serves_support(b)`,
      [messageId],
    ),
  )
  if (!readable) return undefined
  const [entered] = await asService((sql) =>
    sql.query<{ id: string }>('select internal.enter_support_mail(m) as id from mail_messages m where id = $1', [
      messageId,
    ]),
  )
  return entered?.id
}

/** Makes a ticket of a mail, or adds it to one. Whoever asks for a ticket of a conversation that has one gets that. */
export default edgeFunction(async (call) => {
  const { request, userId, asCaller, backend } = call
  const { email_id, message_id, ticket_id } = await readBody(request, wish)
  const emailId = email_id ?? (message_id && (await enterMail(call, message_id)))
  const [allowed] = await asCaller((sql) =>
    sql.query(
      `select from support_inbound_emails e where id = $1 and workspace_id in (select my_workspaces('support', 'contribute'))
         and ($2::uuid is null or exists (select from hub_support_tickets t where t.id = $2 and t.workspace_id = e.workspace_id))`,
      [emailId ?? null, ticket_id ?? null],
    ),
  )
  if (!emailId || !allowed) throw new FunctionProblem(404, 'This email or its ticket no longer exists')
  const made = await mailToTicket(backend, { emailId, ticketId: ticket_id, userId }).catch((error: unknown) => {
    // A colleague was faster. Only another ticket than the one that is wanted is a mistake.
    if (!(error instanceof FunctionProblem) || error.status !== 409) throw error
    return undefined
  })
  const [ticket] = await backend.database.transaction(service, (sql) =>
    sql.query<{ id: string; ticket_number: string }>(
      'select t.id, t.ticket_number from support_inbound_emails e join hub_support_tickets t on t.id = e.linked_ticket_id where e.id = $1',
      [emailId],
    ),
  )
  if (!ticket || (ticket_id && ticket.id !== ticket_id)) {
    throw new FunctionProblem(409, 'This email belongs to a ticket already')
  }
  return {
    ticket_id: ticket.id,
    ticket_number: ticket.ticket_number,
    is_new: made !== undefined && (made.isNew || ticket_id !== undefined),
  }
})
