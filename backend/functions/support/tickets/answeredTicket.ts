import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

export type AnsweredTicket = {
  id: string
  workspace_id: string
  ticket_number: string
  subject: string
  channel: string | null
  /** The requester's own address, else that of the contact. */
  address: string | null
  /** Who wrote, as the service of the channel knows them. */
  social_sender_id: string | null
}

/** The ticket, for whoever may answer it. */
export async function answeredTicket({ userId, asCaller }: FunctionCall, id: string): Promise<AnsweredTicket> {
  if (!userId) throw new FunctionProblem(401, 'Not authenticated')
  const [ticket] = await asCaller((sql) =>
    sql.query<AnsweredTicket>(
      `select t.id, t.workspace_id, ticket_number, subject, channel,
         coalesce(nullif(customer_email, ''), nullif(custom_fields ->> 'customer_email', ''), nullif(c.email, '')) as address,
         custom_fields ->> 'social_sender_id' as social_sender_id
       from hub_support_tickets t left join hub_contacts c on c.id = t.contact_id
       where t.id = $1 and t.workspace_id in (select my_workspaces('support', 'contribute'))`,
      [id],
    ),
  )
  if (!ticket) throw new FunctionProblem(404, 'Ticket not found')
  return ticket
}
