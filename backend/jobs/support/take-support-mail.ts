import * as v from 'valibot'
import { mailToTicket } from '~/backend/functions/support/tickets/mailToTicket'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/**
 * The ticket of the conversation, or the one whose number the mail names, if its customer writes; also one that was merged since.
 * Else whether a mailbox to which it came makes tickets by itself. What colleagues say about a ticket stays between them.
 */
const read = `
  select coalesce(internal.ticket_of_mail(m), (
    select t.id from hub_support_tickets t
    where t.workspace_id = e.workspace_id and t.id = coalesce(
        (select id from hub_support_tickets where workspace_id = e.workspace_id and ticket_number = any (numbers) limit 1),
        (select ticket_id from support_ticket_events where workspace_id = e.workspace_id and event_type = 'merged_into_ticket'
           and payload ->> 'source_ticket_number' = any (numbers) limit 1))
      and mail_key(e.from_address) = any (internal.askers_of(t))
  )) as ticket_id, makes_tickets and m.is_outbound is not true and not (internal.is_of_team(e.workspace_id, e.from_address) and exists (
    select from mail_threads where id = m.thread_id and ticket_id is not null)) as makes_tickets
  from support_inbound_emails e left join mail_messages m on m.id = e.message_id
  cross join lateral (select array(select m[1] from regexp_matches(e.subject, '\\[([^][:space:]]+)\\]', 'g') m) as numbers) named
  cross join lateral (select exists (select from unnest(e.mailbox_ids) box where internal.makes_tickets(box)) as makes_tickets) wanted
  where e.id = $1 and (e.status = 'active' or m.is_outbound) and e.linked_ticket_id is null
    -- What a machine wrote waits until somebody has looked at it.
    and (m.is_outbound or coalesce(m.headers #>> '{auto-submitted,0}', 'no') = 'no')`

/** Takes a mail to the ticket in which it goes on, or makes one of it where the team wants that. */
export default job(v.object({ email_id: v.string() }), async ({ email_id }, { asService, backend }) => {
  const [mail] = await asService((sql) =>
    sql.query<{ ticket_id: string | null; makes_tickets: boolean }>(read, [email_id]),
  )
  if (!mail?.ticket_id && !mail?.makes_tickets) return
  const wish = { emailId: email_id, ticketId: mail.ticket_id ?? undefined, staysUnread: !mail.makes_tickets }
  await mailToTicket(backend, wish).catch((error: unknown) => {
    // Somebody was faster.
    if (!(error instanceof FunctionProblem) || error.status !== 409) throw error
  })
})
