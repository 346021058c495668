import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

const uuid = v.pipe(v.string(), v.uuid())
const wish = v.object({
  workspace_id: uuid,
  ticket_ids: v.pipe(v.array(uuid), v.maxLength(1000)),
  notify_type: v.optional(v.literal('assigned')),
  assigned_to_user_id: v.optional(uuid),
})

type Solved = { ticket_number: string; subject: string; customer_name: string | null; address: string; company: string }

/** One mail for each solution, until the ticket is opened again. */
const tellSolution = `
  update hub_support_tickets t set solution_told_at = now() from workspaces w
  where t.id = any ($1) and w.id = t.workspace_id and is_solved(t.status) and solution_told_at is null
    and channel is distinct from 'application'
  returning ticket_number, subject, customer_name, w.name as company, coalesce(nullif(customer_email, ''),
    custom_fields ->> 'customer_email', (select nullif(email, '') from hub_contacts where id = t.contact_id)) as address`

/** Nobody is told what they did themselves. */
const tellAssignee = `
  insert into notifications (user_id, workspace_id, type, title, message, related_entity_type, related_entity_id, link, source_user_id)
  select $2, workspace_id, 'ticket_assigned', case when count(*) = 1 then 'A ticket is yours now' else count(*) || ' tickets are yours now' end,
    string_agg(subject, ', ' order by created_at desc), 'support_ticket', min(id::text),
    case when count(*) = 1 then '/customers/support/' || min(id::text) else '/customers/support?tab=mine' end, $3
  from hub_support_tickets where id = any ($1) and assigned_to = $2 and $2 <> $3 group by workspace_id`

const atATime = 50

async function tellSome(sql: Sql, workspaceId: string, ids: string[]): Promise<number> {
  const solved = await sql.query<Solved>(tellSolution, [ids])
  for (const { ticket_number, subject, customer_name, address, company } of solved.filter((one) => one.address)) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    await sendToCustomer(sql, workspaceId, address, {
      subject: `Re: [${ticket_number}] ${subject}`,
      text: `Hello${customer_name ? ` ${customer_name}` : ''},\n\nwe have solved your request “${subject}”. If something is still open, just answer this email.\n\n${company}`,
    })
  }
  return solved.length
}

/** Tells customers that their tickets are solved, or a colleague which ones are theirs now. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Not authenticated')
  const { workspace_id, ticket_ids, notify_type, assigned_to_user_id } = await readBody(request, wish)
  const own = await asCaller((sql) =>
    sql.query<{ id: string }>(
      `select id from hub_support_tickets
       where id = any ($1) and workspace_id = $2 and workspace_id in (select my_workspaces('support', 'contribute'))`,
      [ticket_ids, workspace_id],
    ),
  )
  const ids = own.map(({ id }) => id)
  if (notify_type === 'assigned') {
    if (assigned_to_user_id) await asService((sql) => sql.query(tellAssignee, [ids, assigned_to_user_id, userId]))
    return {}
  }
  let told = 0
  for (let start = 0; start < ids.length; start += atATime) {
    // oxlint-disable-next-line no-await-in-loop -- some at a time, so that others are served in between
    told += await asService((sql) => tellSome(sql, workspace_id, ids.slice(start, start + atATime)))
  }
  return { told }
})
