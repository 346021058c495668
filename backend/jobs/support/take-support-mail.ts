import * as v from 'valibot'
import { mailToTicket } from '~/backend/functions/support/tickets/mailToTicket'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/**
 * The ticket whose number the mail names, if the mail is from whoever asked there; also one that was merged since. Else whether
 * a mailbox to which it came makes tickets by itself.
 */
const read = `
  select (
    select t.id from hub_support_tickets t left join hub_contacts c on c.id = t.contact_id
    where t.workspace_id = e.workspace_id and t.id = coalesce(
        (select id from hub_support_tickets where workspace_id = e.workspace_id and ticket_number = any (numbers) limit 1),
        (select ticket_id from support_ticket_events where workspace_id = e.workspace_id and event_type = 'merged_into_ticket'
           and payload ->> 'source_ticket_number' = any (numbers) limit 1))
      and lower(e.from_address) in (lower(t.customer_email), lower(t.custom_fields ->> 'customer_email'), lower(c.email))
  ) as ticket_id, exists (
    select from unnest(e.mailbox_ids) box left join mail_mailbox_integrations i on i.mailbox_id = box
    where coalesce(i.auto_create_tickets, exists (select from workspace_department_mailboxes d
      where d.mailbox_id = box and d.department = 'support' and d.auto_create_tickets))
  ) as makes_tickets
  from support_inbound_emails e
  cross join lateral (select array(select m[1] from regexp_matches(e.subject, '\\[([^][:space:]]+)\\]', 'g') m) as numbers) named
  where e.id = $1 and e.status = 'active' and e.linked_ticket_id is null
    -- What a machine wrote waits until somebody has looked at it.
    and not exists (select from mail_messages where id = e.message_id and coalesce(headers #>> '{auto-submitted,0}', 'no') <> 'no')`

/** Takes a mail of the support mailboxes to the ticket that it answers, or makes one of it where the team wants that. */
export default job(v.object({ email_id: v.string() }), async ({ email_id }, { asService, backend }) => {
  const [mail] = await asService((sql) =>
    sql.query<{ ticket_id: string | null; makes_tickets: boolean }>(read, [email_id]),
  )
  if (!mail?.ticket_id && !mail?.makes_tickets) return
  await mailToTicket(backend, { emailId: email_id, ticketId: mail.ticket_id ?? undefined }).catch((error: unknown) => {
    // Somebody was faster.
    if (!(error instanceof FunctionProblem) || error.status !== 409) throw error
  })
})
