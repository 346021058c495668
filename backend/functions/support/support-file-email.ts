import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { mailToTicket } from './tickets/mailToTicket'

const uuid = v.pipe(v.string(), v.uuid())
const wish = v.object({ email_id: uuid, ticket_id: v.optional(uuid) })

/** Makes a ticket of a mail to the support mailbox, or adds it to one. */
export default edgeFunction(async ({ request, userId, asCaller, backend }) => {
  const { email_id, ticket_id } = await readBody(request, wish)
  const [allowed] = await asCaller((sql) =>
    sql.query(
      `select from support_inbound_emails e where id = $1 and workspace_id in (select my_workspaces('support', 'contribute'))
         and ($2::uuid is null or exists (select from hub_support_tickets t where t.id = $2 and t.workspace_id = e.workspace_id))`,
      [email_id, ticket_id ?? null],
    ),
  )
  if (!allowed) throw new FunctionProblem(404, 'This mail or its ticket no longer exists')
  return { ticket_id: await mailToTicket(backend, { emailId: email_id, ticketId: ticket_id, userId }) }
})
